/*
 * Grades levels by difficulty, each grade with an explicit number.
 */
#pragma once

#include "base/enum.h"

namespace levels {

ENUM(LevelDifficulty, Tutorial = 0, SuperEasy = 1, Easy = 2, Medium = 3, Hard = 4, SuperHard = 5, Bonus = 6)

}  // namespace levels
