#pragma once

#include <vector>

#include "rules/simulator/duvedodoz_simulator.h"

namespace rules {

// All that an undo must bring back. This is the one list of what it does not, on purpose:
// - Coins and items stay spent and prices stay raised; a purchase comes back as an item.
// - A rigged stock card keeps the rank and suit that it took when it was drawn.
// - Ids and random numbers stay used: cards that a move made, or offered, may be other cards when it is made again.
// - A card under a gate may keep its face up.
// - Gates follow draws, holds, clears and destructions. One that a plus card, a key, a coin card or a flight has
//   uncovered or covered lags until the next of those, or the next undo.
// - Which bombs, shifters and shy cards tick is settled anew by some undos only. One that the undo of a key, a coin
//   card, a liquorice play or a flight covers again goes on ticking until the next card leaves the tableau.
// - A cannon that the hammer fired counts as spawned, and it and a destroyed chocolate come last in their kind's order.
// - The undo of a squatter that a mystery card revealed undoes the opening of that card too.
// - Statistics, and the count of clears that finds hidden packs, only grow.
struct TableSnapshot {
  using Numbers = std::vector<int64_t>;

  TableSnapshot(DuvedodozSimulator& simulator, const ICacheService& cache);

  // Each card with its slot and with all that its class keeps: face, timer, layers, health, counter, requisites.
  std::vector<Numbers> tableau;
  // The state of each gate, and of each link, which a gate may block.
  Numbers gates;
  bool isAGateLagging = false;
  // Where each slot lies, and on which others.
  std::vector<Numbers> layout;
  Numbers stock;
  std::vector<Numbers> pile;
  // The hold slot, its squatter, and the offered boosters.
  Numbers slots;
  Numbers streak;
  Numbers rewards;
};

// A test failure for each part that differs.
void ExpectSameTable(const TableSnapshot& actual, const TableSnapshot& expected);

}  // namespace rules
