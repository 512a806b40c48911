#include "engine/math/color.h"

#include <array>
#include <charconv>

namespace engine {
namespace {

std::optional<Color> ParseDigits(std::string_view digits) {
  size_t width = digits.size() <= 4 ? 1 : 2;
  size_t count = digits.size() / width;
  if (count < 3 || count > 4 || digits.size() % width != 0) {
    return std::nullopt;
  }
  std::array<float, 4> channels{1, 1, 1, 1};
  for (size_t i = 0; i < count; ++i) {
    const char* first = digits.data() + i * width;
    unsigned value = 0;
    if (std::from_chars(first, first + width, value, 16).ptr != first + width) {
      return std::nullopt;
    }
    channels[i] = static_cast<float>(width == 1 ? value * 17 : value) / 255;
  }
  return Color{channels[0], channels[1], channels[2], channels[3]};
}

}  // namespace

std::optional<Color> Color::Parse(std::string_view text) {
  if (text == "white") {
    return White();
  }
  if (text == "black") {
    return Black();
  }
  if (text == "clear") {
    return Clear();
  }
  return text.starts_with('#') ? ParseDigits(text.substr(1)) : std::nullopt;
}

}  // namespace engine
