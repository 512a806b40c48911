#pragma once
// What the panel makes of the values that widgets are declared with.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.h"

namespace devtools {

// "1/0.65/0/1". Absent unless it has four parts; a part that is no number is an error.
std::optional<engine::Color> TryParseColor(std::string_view text);

namespace StringOptions {

// With one decimal at least: 1.0, 0.25.
std::string Convert(double number);
// Level 1, Level 9, Level 10.
std::vector<std::string> SortNatural(std::vector<std::string> texts);

}  // namespace StringOptions
}  // namespace devtools
