#pragma once

#include <string_view>

namespace app {

// Turns the wheel over the list, down and then up, until the control can be tapped.
void ScrollTo(std::string_view list, std::string_view control);
void ScrollToAndTap(std::string_view list, std::string_view control);

}  // namespace app
