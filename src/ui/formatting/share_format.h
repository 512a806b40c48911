#pragma once

#include <cstdint>
#include <string>

namespace ui {

// How much of a whole is there, in the one form that the game has for it.
// "3/7"
std::string FormatProgress(int64_t done, int64_t goal);
// "25%", and in German "25 %"
std::string FormatPercent(int64_t percent);

}  // namespace ui
