#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.h"
#include "engine/math/vectors.h"

// The syntax that templates, data assets and recipes share: indented lines of items.
namespace engine {

struct Location {
  std::shared_ptr<const std::string> file;
  int line = 0;

  // "kit/popup.templet:12"
  std::string Text() const;
  // Throws an invalid-data error that begins with the file and the line.
  [[noreturn]] void Fail(std::string_view message) const;
};

// `word`, `"a text"`, `[a list]` or `{a=record}`, each with or without `name=` in front.
struct Item {
  enum Kind { Word, Quoted, List, Record };

  Kind kind = Word;
  std::string name;
  std::string text;
  std::vector<Item> items;
  Location where;

  bool IsWord(std::string_view word) const { return kind == Word && name.empty() && text == word; }

  // These fail at the item's line, and say what was expected.
  const std::string& AsText() const;
  float AsFloat() const;
  int AsInt() const;
  bool AsBool() const;
  Color AsColor() const;
  // One to four numbers with commas between them.
  std::vector<float> AsFloats() const;
  // A single number stands for every part.
  Vec2 AsVec2() const;
  // As above; two numbers leave z at `z`.
  Vec3 AsVec3(float z = 0) const;
  // Two numbers are repeated: a,b,a,b.
  Vec4 AsVec4() const;
  [[noreturn]] void FailExpecting(std::string_view what) const;
};

struct Line {
  // Never empty.
  std::vector<Item> items;
  // The lines that are indented below it.
  std::vector<Line> children;
  Location where;

  // The item `name=...`, or null.
  const Item* Find(std::string_view name) const;
  bool HasWord(std::string_view word) const;
  // Fails with "expected <what>" when the line is shorter.
  const Item& At(size_t index, std::string_view what) const;
};

// `file` is the name that errors give.
std::vector<Line> ParseLines(std::string_view text, std::string_view file);

}  // namespace engine
