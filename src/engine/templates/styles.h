#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/templates/text.h"

namespace engine {

// The constants and styles that a text has defined, or has taken from `.styles` files.
class Styles : public Object {
 public:
  // Takes the lines `use`, `let` and `style` in, and answers the others with constants and styles filled in.
  std::vector<Line> Apply(const std::vector<Line>& lines);

 private:
  void Use(const Line& line);
  Line Expand(const Line& line, int depth);
  Item Expand(const Item& item, int depth);
  void Spend(const Location& where, int depth);

  std::map<std::string, Item, std::less<>> constants;
  std::map<std::string, Line, std::less<>> styles;
  // A text that doubles itself with every line must come to an end.
  int itemsLeft = 200'000;
};

}  // namespace engine
