/*
 * Fills in the `$constant` and `.style` words of parsed lines before other code reads them. Lines
 * are taken in order and a definition is expanded at the moment it is stored, so a name must be
 * defined above its first use, and redefining it later leaves earlier results alone. Every
 * expansion made through one object draws on the same budget of items.
 */
#include "engine/templates/styles.h"

#include <cctype>

#include "engine/assets/assets.h"

namespace engine {
namespace {

// A letter must follow the mark, so `.5` stays a number, and a quoted "$pink" stays a text.
bool IsMarked(const Item& item, char mark) {
  return item.kind == Item::Word && item.text.size() > 1 && item.text[0] == mark &&
         std::isalpha(static_cast<unsigned char>(item.text[1])) != 0;
}

Ref<Styles> LoadStyles(const AssetFile& file) {
  Ref<Styles> styles = New<Styles>();
  // Whatever Apply hands back is none of the three kinds, so the first such line fails the load.
  // Its items[0] exists because Apply drops lines that expand to nothing.
  for (const Line& other : styles->Apply(ParseLines(file.Read(), file.name))) {
    other.items[0].FailExpecting("use, let or style");
  }
  return styles;
}

const AssetLoader styleFiles(".styles", &LoadStyles);

}  // namespace

std::vector<Line> Styles::Apply(const std::vector<Line>& lines) {
  std::vector<Line> others;
  for (const Line& line : lines) {
    if (line.items[0].IsWord("use")) {
      Use(line);
    } else if (line.items[0].IsWord("let")) {
      if (line.items.size() != 3) line.where.Fail("expected let, a name and one value");
      // The value is expanded before it is stored, so a constant can be built on its own former
      // value: after `let a [1 1]`, `let a [$a $a]` holds [[1 1] [1 1]].
      constants[line.items[1].AsText()] = Expand(line.items[2], 0);
    } else if (line.items[0].IsWord("style")) {
      const std::string& name = line.At(1, "the style's name").AsText();
      styles[name] = Expand({{line.items.begin() + 2, line.items.end()}, line.children, line.where}, 0);
    } else if (Line expanded = Expand(line, 0); !expanded.items.empty()) {
      others.push_back(std::move(expanded));
    }
  }
  return others;
}

void Styles::Use(const Line& line) {
  const Loaded<Styles> used = Assets::Load<Styles>(line.At(1, "the path of a styles file").AsText());
  if (used.HasFailed()) line.where.Fail(used.Error());
  // Names from the used file replace those defined so far, and lines further down can replace them
  // again.
  for (const auto& [name, value] : used.Asset()->constants) constants[name] = value;
  for (const auto& [name, style] : used.Asset()->styles) styles[name] = style;
}

void Styles::Spend(const Location& where, int depth) {
  if (--itemsLeft < 0 || depth > 128) where.Fail("expected less: the text has grown too large or too deep");
}

Line Styles::Expand(const Line& line, int depth) {
  Line result{{}, {}, line.where};
  Spend(line.where, depth);
  for (const Item& item : line.items) {
    // Only a bare word pulls in a style; in `text=.heavy` the word is kept as the value.
    if (!item.name.empty() || !IsMarked(item, '.')) {
      result.items.push_back(Expand(item, depth));
      continue;
    }
    const auto style = styles.find(std::string_view(item.text).substr(1));
    if (style == styles.end()) item.FailExpecting("a style that is defined above");
    Line copy = Expand(style->second, depth);
    result.items.insert(result.items.end(), copy.items.begin(), copy.items.end());
    result.children.insert(result.children.end(), copy.children.begin(), copy.children.end());
  }
  for (const Line& child : line.children) {
    Line expanded = Expand(child, depth + 1);
    if (expanded.items.empty()) {
      // A style of lines alone.
      result.children.insert(result.children.end(), expanded.children.begin(), expanded.children.end());
    } else {
      result.children.push_back(std::move(expanded));
    }
  }
  return result;
}

Item Styles::Expand(const Item& item, int depth) {
  Spend(item.where, depth);
  const Item* value = &item;
  if (IsMarked(item, '$')) {
    const auto constant = constants.find(std::string_view(item.text).substr(1));
    if (constant == constants.end()) item.FailExpecting("a constant that is defined above");
    value = &constant->second;
  }
  // Name and place come from the use, the rest from the constant: `color=$pink` becomes
  // `color=#ff000080`, with errors at the line that uses it. Members of a list keep the place of
  // the definition.
  Item result{value->kind, item.name, value->text, {}, item.where};
  for (const Item& member : value->items) result.items.push_back(Expand(member, depth + 1));
  return result;
}

}  // namespace engine
