#pragma once
// The cards that a level brings the team: counted while it is played, and shown when it is won or given up.

#include "rewards/lose/lose_feature.h"
#include "rewards/win/win_feature.h"

namespace tug_of_war {

class TugOfWarInTheWinPopup final : public rewards::WinFeature {
 public:
  TugOfWarInTheWinPopup() : WinFeature(rewards::WinPlace::TugOfWar) {}

 private:
  // Only for show: the points were added with the GameEndEvent.
  std::optional<rewards::WinReward> RewardOf(const session::EndGameData& data) override;
};

class TugOfWarInTheLosePopup final : public rewards::LoseFeature {
 public:
  TugOfWarInTheLosePopup() : LoseFeature(rewards::LosePlace::TugOfWar) {}

 private:
  std::optional<rewards::Loss> LossOf(const session::EndGameData& data) const override;
};

}  // namespace tug_of_war
