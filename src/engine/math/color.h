#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace engine {

// Channels from 0 to 1; alpha is not multiplied in. White unless said otherwise.
struct Color {
  float r = 1;
  float g = 1;
  float b = 1;
  float a = 1;

  static constexpr Color White() { return {1, 1, 1, 1}; }
  static constexpr Color Black() { return {0, 0, 0, 1}; }
  static constexpr Color Clear() { return {0, 0, 0, 0}; }
  static constexpr Color Hex(uint32_t rgb, float alpha = 1) {
    return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
            static_cast<float>(rgb & 255) / 255, alpha};
  }
  // #rgb, #rgba, #rrggbb, #rrggbbaa, "white", "black" or "clear".
  static std::optional<Color> Parse(std::string_view text);

  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

  constexpr Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
  constexpr Color operator-(const Color& o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
  constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
  bool operator==(const Color&) const = default;
};

}  // namespace engine
