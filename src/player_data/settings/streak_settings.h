#pragma once

#include <vector>

#include "contracts/settings.h"
#include "rules/level/streak_settings.h"

namespace player_data {

// What a streak of one length pays.
struct StreakDefinition {
  static void Describe(base::Describing<StreakDefinition>& type);

  int32_t streakLength = 0;
  rules::StreakRewardType rewardType = rules::StreakRewardType::Coins;
  rules::StreakBonusCheering bonusCheering = rules::StreakBonusCheering::None;
  int32_t starsReward = 0;
};

class StreakSettings : public rules::IStreakSettings {
 public:
  static void Describe(base::Describing<StreakSettings>& type);

  bool HintEnabled() const override { return hintEnabled; }
  float TableauStreakStartMultiplier() const override;
  float TableauStreakMaxMultiplier() const override;
  float TableauStreakMultiplierIncrement() const override;
  rules::StreakReward GetStreakReward(int32_t completedStreaks, rules::StreakType streakType,
                                      int32_t multiplier) const override;
  rules::StreakRewardType GetStreakRewardType(int32_t completedStreaks) const override;
  int32_t GetStreakLength(int32_t completedStreaks) const override;

  const StreakDefinition& GetStreakDefinition(int32_t completedStreaks) const;

  // The streak meter hints when one more card would complete the streak.
  bool hintEnabled = false;
  // Every length needs one.
  std::vector<StreakDefinition> streakDefinitions;
  // The streaks of a level, one after the other, and then again.
  std::vector<int32_t> defaultStreakLengths;
};

}  // namespace player_data

SETTINGS_GETTER(Streak, player_data::StreakSettings)
