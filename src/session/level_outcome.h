#pragma once

// What a level comes to, and how that reaches the player's inventory.

#include "contracts/session/end_game_data.h"

namespace session {

void FillInStatistics(EndGameData& data, const rules::DuvedodozSimulator& simulator);
// After all else. `levelRewardCoins` is what the win itself is worth.
void FillInRewards(EndGameData& data, const rules::DuvedodozSimulator& simulator, int32_t levelRewardCoins);

// Empties the level's purse into the inventory.
void KeepCoinsOfAbandonedLevel(const EndGameData& data);

}  // namespace session
