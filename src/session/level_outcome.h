#pragma once

// What a level comes to, and how that reaches the player's inventory.

#include "contracts/session/end_game_data.h"

namespace session {

void FillInStatistics(EndGameData& data, const rules::DuvedodozSimulator& simulator);
// After all else. `levelRewardCoins` is what the win itself is worth.
void FillInRewards(EndGameData& data, const rules::DuvedodozSimulator& simulator, int32_t levelRewardCoins);

// The level's purse goes into the inventory. The player still sees it in the purse, until that is emptied.
void KeepCoinsOfAbandonedLevel(const EndGameData& data);
void EmptyThePurse();

}  // namespace session
