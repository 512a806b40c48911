#pragma once
// What a win brings beside the items that it puts into the inventory at once: points, scores, packs. A feature takes
// them when their tile has flown, and until then they are owed.

#include <vector>

#include "rewards/win/win_feature.h"

namespace rewards {

using WinRewards = std::vector<WinReward>;

// A feature that fails is logged and left out.
WinRewards AskWinFeatures(const session::EndGameData& data);
// Part of the step that books the win.
void OweWinRewards(const session::EndGameData& data, const WinRewards& ofFeatures);
// Both hand what is still owed to `WinFeature::Take`.
void HandOverWinReward(economy::RewardType type);
void HandOverAllWinRewards();
bool IsAWinRewardOwed();

}  // namespace rewards
