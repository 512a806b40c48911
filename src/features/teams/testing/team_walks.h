#pragma once

#include <string_view>
#include <vector>

namespace teams {

using Taps = std::vector<const char*>;

// Every way through the screens that asks the server, in an order in which each finds what it needs.
extern const std::vector<Taps> rounds;

// Brings it into view, which can take a finger many seconds.
void ScrollTo(std::string_view control);
// Types a new name into a field, and taps anything else. False if it isn't there.
bool Try(std::string_view control);
// Passes over what it cannot tap, and waits for the server after each tap.
void Walk(const Taps& taps);

}  // namespace teams
