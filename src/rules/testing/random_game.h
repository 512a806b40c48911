#pragma once

#include "rules/testing/table_snapshot.h"

namespace rules {

// The level with this seed, and with boosters that follow from it.
DuvedodozLevelData WithRandomStart(DuvedodozLevelData level, int32_t seed);

// Starts the game and makes every kind of move at random. Each undo must bring back the table from before its move, and
// a move that is refused must change nothing. Answers a number that stands for all the tables that came up.
uint64_t PlayRandomGame(DuvedodozSimulator& simulator, const ICacheService& cache, int32_t seed);

}  // namespace rules
