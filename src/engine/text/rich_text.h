#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.h"

namespace engine {

// One character with what the tags around it say.
struct Letter {
  char32_t code = 0;
  float size = 0;
  std::optional<Color> color;
  bool bold = false;
  bool italic = false;
  bool underlined = false;
  bool struck = false;
  bool unbreakable = false;
  // The picture that stands here in place of a character.
  std::string sprite;
};

// Knows <b>, <i>, <u>, <s>, <nobr>, <color=#f80>, <size=50>, <size=80%>, <size=+4>, each with its
// closing tag, and <br>, <sprite=coin> and <noparse>. Any other tag is text.
std::vector<Letter> ReadRichText(std::string_view text, float size, bool withTags = true);

}  // namespace engine
