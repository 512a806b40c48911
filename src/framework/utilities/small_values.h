/*
 * Small float values that start at zero and check nothing; where they can be compared, it is
 * member by member and exactly.
 */
#pragma once

#include <fmt/core.h>

#include <string>

namespace framework {

struct Float2 {
  float X = 0;
  float Y = 0;

  bool operator==(const Float2&) const = default;
};

struct Size2D {
  float Width = 0;
  float Height = 0;

  bool operator==(const Size2D&) const = default;
};

struct Angle2D {
  float angleInRadians = 0;

  // The factor is pi / 180: 180 degrees give about 3.14159.
  static constexpr Angle2D FromDegrees(float degrees) { return {degrees * 0.017453292f}; }
  constexpr float ToDegrees() const { return angleInRadians * 57.29578f; }
  bool operator==(const Angle2D&) const = default;
};

struct Percents {
  float percentage = 0;

  // Not clamped: 150 gives 1.5.
  constexpr float ToRatio() const { return percentage / 100; }
  std::string ToString() const { return fmt::format("{}%", percentage); }
};

}  // namespace framework
