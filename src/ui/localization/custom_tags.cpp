/*
 * Compiles tag definitions from JSON into search and replacement texts, then applies them to a
 * text in the order of the file.
 */
#include "ui/localization/custom_tags.h"

#include <set>

#include "base/json_value.h"
#include "base/text.h"

namespace ui {
namespace {

// A tag that has only "open" thus gets an empty closing text, and its closing marker vanishes.
std::string TextOrNothing(const base::JsonValue& value) {
  return value.IsNull() ? std::string() : value.AsText();
}

}  // namespace

CustomTagDictionary CustomTagDictionary::CreateFromJson(std::string_view json) {
  const base::JsonValue file = base::JsonValue::Parse(json);
  CustomTagDictionary dictionary;
  std::set<std::string> names;
  for (const base::JsonValue& entry : file["tags"].Items()) {
    const std::string name = TextOrNothing(entry["key"]);
    const base::JsonValue& tag = entry["tag"];
    // The name is inserted last, so an entry without a tag doesn't claim it and a later complete
    // one still counts.
    if (name.empty() || tag.IsNull() || !names.insert(name).second) continue;
    dictionary.compiledTags.push_back(
        {"[" + name + "]", "[/" + name + "]", TextOrNothing(tag["open"]), TextOrNothing(tag["close"])});
  }
  return dictionary;
}

std::string CustomTagDictionary::ParseCustomTags(std::string text) const {
  // Both patterns begin with this bracket, so without one nothing can match.
  if (!base::Contains(text, "[")) return text;
  for (const CompiledTagData& tag : compiledTags) {
    text = base::ReplaceAll(text, tag.OpenPattern, tag.OpenReplace);
    text = base::ReplaceAll(text, tag.ClosePattern, tag.CloseReplace);
  }
  return text;
}

}  // namespace ui
