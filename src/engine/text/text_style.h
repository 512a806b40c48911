#pragma once

#include <string_view>

#include "base/describe_fwd.h"
#include "base/enum.h"
#include "engine/math/color.h"

namespace engine {

// Sign is for painted titles. A text with a letter that it lacks is set in Round altogether.
ENUM(Typeface, Round, Sign)

// How letters look. `fat`, `edge` and `drop` are shares of the size.
struct TextStyle {
  static void Describe(base::Describing<TextStyle>& type);
  // One of the looks in text_styles.asset. Throws a key-not-found error.
  static const TextStyle& Named(std::string_view look);

  Typeface font = Typeface::Round;
  float size = 44;
  Color color = Color::Hex(0x84483F);
  // Multiplies the colour more and more towards the foot of the letters.
  Color shade;
  float fat = 0;
  float edge = 0;
  Color edgeColor;
  // How much thicker the edge is below.
  float drop = 0;
  float lineHeight = 1.25f;

  bool operator==(const TextStyle&) const = default;
};

}  // namespace engine
