#pragma once

#include <string>
#include <string_view>

namespace profile {

// Taps the text field of that name, and types this in place of what it holds.
void TypeInto(std::string_view field, const std::string& text);

}  // namespace profile
