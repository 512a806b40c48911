#pragma once

#include <array>

#include "framework/utilities/small_values.h"

namespace rules {

// A card on the tableau, in layout units.
struct CardColliderSize {
  static constexpr float X = 6.36f;
  static constexpr float Y = 0.1f;
  static constexpr float Z = 8.93f;
};

// Upright, from its smallest X and Y.
struct Rect {
  float X = 0;
  float Y = 0;
  float Width = 0;
  float Height = 0;

  // Rectangles that only touch do not overlap.
  bool Overlaps(const Rect& other) const {
    return other.X + other.Width > X && other.X < X + Width && other.Y + other.Height > Y && other.Y < Y + Height;
  }
};

// Here touching counts, for overlapping and for containing.
struct RotatedRect {
  framework::Float2 Center{};
  float Width = 0;
  float Height = 0;
  // In degrees, counter-clockwise.
  float Rotation = 0;

  std::array<framework::Float2, 4> GetCorners() const;
  bool Overlaps(const RotatedRect& other) const;
  bool Contains(const RotatedRect& inner) const;
};

}  // namespace rules
