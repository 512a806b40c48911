#pragma once

#include <string_view>
#include <vector>

#include "engine/math/shapes.h"
#include "engine/raster/bitmap.h"
#include "engine/text/rich_text.h"
#include "engine/text/text_style.h"

namespace engine {

class Font;

// The room for a text. A side of 0 sets no limit.
struct TextRoom {
  Vec2 size{};
  // Where short lines stand: 0 left, 0.5 in the middle, 1 right.
  float alignment = 0.5f;
  bool wrap = true;
  // How far the letters may shrink before the text is cut off.
  float smallestScale = 1;
  bool withTags = true;

  bool operator==(const TextRoom&) const = default;
};

// A letter in its place: on its baseline, from the lower left corner of the block.
struct SetLetter : Letter {
  const Font* font = nullptr;
  uint32_t shape = 0;
  Vec2 place{};
  float advance = 0;

  // As wide as its advance and as high as the capitals; a picture is a little higher.
  Rect Box() const;
};

struct TextBlock {
  TextStyle style;
  std::vector<SetLetter> letters;
  // Each line has the middle of its capitals in its middle.
  Vec2 size{};
  bool isCutOff = false;

  // All that paint may reach.
  Rect PaintedArea() const;
  // The letters, without pictures, over the painted area. Safe on any thread.
  Bitmap Paint(int width, int height) const;
};

TextBlock Typeset(std::string_view text, const TextStyle& style, const TextRoom& room = {});

}  // namespace engine
