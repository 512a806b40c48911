#pragma once

#include <cstdint>
#include <string>

namespace ui {

// How much of a whole is there, in the one form that the game has for it.
// "3/7"
std::string FormatProgress(int64_t done, int64_t goal);
// "25%", and in German "25 %"
std::string FormatPercent(int64_t percent);
// The same for what a catalog says: "+50%". Other texts stay as they are.
std::string LocalizePercent(std::string text);

}  // namespace ui
