#pragma once

#include <string_view>

namespace app {

// Turns the wheel over the list, down and then up, until the control can be tapped, and taps it.
void ScrollToAndTap(std::string_view list, std::string_view control);

}  // namespace app
