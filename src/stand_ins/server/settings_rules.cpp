/*
 * Turns the rule files into the settings that hold for one caller at the time of the request.
 * `WorkOutRules` parses each file, skips rules above the saved level and has `OutcomeOf` lay the
 * parts that hold now over one another. `Filler` replaces names such as "$id" by values from the
 * registry behind `Finders`, which RuleValue objects fill as they are constructed.
 */
#include "stand_ins/server/settings_rules.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <map>

namespace stand_ins {
namespace {

using base::JsonValue;
using Kind = JsonValue::Kind;

constexpr std::array<std::string_view, 6> ruleMembers{"fromLevel", "when",   "configurations",
                                                      "settings",  "during", "between"};

// A static inside the function exists from its first use on, so RuleValues in other files can
// register themselves whatever the order in which files are initialised.
std::map<std::string, RuleValue::Finder>& Finders() {
  static std::map<std::string, RuleValue::Finder> finders;
  return finders;
}

const RuleValue id("id", [](const Request&, const Occurrence& run) { return run.Id(); });
const RuleValue start("start", [](const Request&, const Occurrence& run) { return run.start.ToUnixSeconds(); });
const RuleValue end("end", [](const Request&, const Occurrence& run) { return run.end.ToUnixSeconds(); });

// Puts the values into a rule's settings.
struct Filler {
  // Works on a copy and goes down through objects and arrays. Only values are filled in, never the
  // keys.
  JsonValue Filled(const JsonValue& value) const {
    if (value.GetKind() == Kind::Text) return FilledText(value.AsText());
    JsonValue filled = value;
    if (value.GetKind() == Kind::Object) {
      for (const std::string& key : value.Keys()) filled.Set(key, Filled(value[key]));
    } else if (value.GetKind() == Kind::Array) {
      filled = JsonValue::Array();
      for (const JsonValue& item : value.Items()) filled.Append(Filled(item));
    }
    return filled;
  }

  // A text that begins with '$' becomes the value itself and keeps its kind, so "$end" can turn
  // into a number. Elsewhere "{$end}" is written into the text as words.
  JsonValue FilledText(std::string text) const {
    if (text.starts_with('$')) return Find(text.substr(1));
    for (size_t open = text.find("{$"); open != std::string::npos; open = text.find("{$", open)) {
      const size_t close = text.find('}', open);
      if (close == std::string::npos) break;
      // In "at {$end}" `open` is 3 and `close` is 8, so the name is the 3 characters from position
      // 5.
      const JsonValue value = Find(text.substr(open + 2, close - open - 2));
      const std::string words = value.GetKind() == Kind::Text ? value.AsText() : value.ToString();
      text.replace(open, close + 1 - open, words);
      // Goes on behind the inserted words, so a value that itself contains "{$" is not filled in
      // again.
      open += words.size();
    }
    return text;
  }

  JsonValue Find(const std::string& name) const {
    const auto found = Finders().find(name);
    if (found == Finders().end()) throw base::FormatError(fmt::format("There is no value '${}'", name));
    return found->second(request, occurrence);
  }

  const Request& request;
  Occurrence occurrence;
};

RuleOutcome OutcomeOf(const JsonValue& rule, const Request& request) {
  const Occurrence latest = rule["when"].IsNull() ? Occurrence{base::unixEpoch, base::endOfTime}
                                                  : Schedule::Parse(rule["when"].AsText()).Latest(request.Now());
  RuleOutcome outcome{.settings = JsonValue::Object()};
  for (const JsonValue& name : rule["configurations"].Items()) outcome.configurations.push_back(name.AsText());
  // "settings" comes first, so that "during" or "between" can override it member by member.
  for (const char* part : {"settings", latest.IsRunningAt(request.Now()) ? "during" : "between"}) {
    if (!rule[part].IsNull()) MergeInto(outcome.settings, Filler{request, latest}.Filled(rule[part]));
  }
  return outcome;
}

// One feature's mistake must not take the settings of all others away.
void Reporting(const std::string& file, const std::function<void()>& work) {
  try {
    work();
  } catch (const base::Error& error) {
    base::ReportError(
        std::make_exception_ptr(base::FormatError(fmt::format("The server's rules/{}.json: {}", file, error.what()))));
  }
}

}  // namespace

void CheckMembers(const JsonValue& rule, std::span<const std::string_view> members) {
  if (rule.GetKind() != Kind::Object) throw base::FormatError("A rule is an object");
  for (const std::string& key : rule.Keys()) {
    // A misspelt "fromLevel" would otherwise be ignored and open the rule to every level.
    if (std::ranges::count(members, key) == 0) throw base::FormatError(fmt::format("'{}' means nothing", key));
  }
}

// A name can be registered once. For a RuleValue at namespace level, the error for a second one
// ends the program before main begins.
RuleValue::RuleValue(const std::string& name, Finder find) {
  if (!Finders().emplace(name, std::move(find)).second) throw base::DuplicateKeyError(name);
}

std::vector<RuleOutcome> WorkOutRules(const Request& request) {
  const int32_t level = request.SavedLevel();
  std::vector<RuleOutcome> outcomes;
  const auto addRule = [&](const JsonValue& rule) {
    CheckMembers(rule, ruleMembers);
    if (!rule["fromLevel"].IsNull() && level < rule["fromLevel"].AsInteger()) return;
    RuleOutcome outcome = OutcomeOf(rule, request);
    // A rule without settings for now is dropped, even if it names configurations.
    if (!outcome.settings.Keys().empty()) outcomes.push_back(std::move(outcome));
  };
  for (const auto& file : request.files.JsonIn("rules")) {
    Reporting(file.first, [&] {
      const JsonValue rules = JsonValue::Parse(file.second);
      if (rules.GetKind() != Kind::Array) throw base::FormatError("It is no list of rules");
      // Each rule has its own guard inside the file's, so the rules after a broken one still
      // count. The outer guard is for a file that does not parse or holds no list.
      for (const JsonValue& rule : rules.Items()) Reporting(file.first, [&] { addRule(rule); });
    });
  }
  return outcomes;
}

void MergeInto(JsonValue& settings, const JsonValue& more) {
  if (settings.GetKind() != Kind::Object || more.GetKind() != Kind::Object) {
    settings = more;
    return;
  }
  for (const std::string& key : more.Keys()) {
    // A new member starts as null, which is no object, so the call below replaces it with the
    // whole value.
    if (!settings.Find(key)) settings.Set(key, {});
    MergeInto(*settings.Find(key), more[key]);
  }
}

}  // namespace stand_ins
