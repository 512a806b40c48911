#pragma once

#include <string>
#include <string_view>

#include "base/enum.h"

namespace whole_game {

// clang-format off
ENUM(Damage,
     CutShort,
     Emptied,
     WrongTypes,  // Words stand for all numbers and flags, and numbers for all texts.
     Huge,        // The numbers are by turns the greatest and the least that 32 or 64 bits hold.
     Hollow,      // The innermost lists are empty, and the amounts 0 or the least that is believed.
     Large,       // The amounts are as great as the game believes any to be,
     Negative,    // or a little below 0, where it believes that.
     Late)        // Every moment lies in the year 9999.
// clang-format on

// For JSON, data assets and the catalog alike. An amount is any number that doesn't say what a thing is or when it
// runs: were those damaged too, the feature would be off, and its amounts never used.
std::string Damaged(std::string_view text, Damage damage);

// Whether it still has the shape that a reader expects, so that the game may go on with it.
bool KeepsTheShape(Damage damage);

}  // namespace whole_game
