#pragma once

#include <optional>
#include <vector>

#include "contracts/levels/level_difficulty.h"
#include "framework/calendar/event_schedule.h"
#include "player_data/settings/features/recovery_and_upsell_settings.h"

namespace dice {

struct DiceRollLevelRewards {
  static void Describe(base::Describing<DiceRollLevelRewards>& type);

  levels::LevelDifficulty difficulty{};
  int32_t numberOfDices = 0;
};

struct DiceRollSettings : virtual base::Object {
  static void Describe(base::Describing<DiceRollSettings>& type);

  // 1 for a difficulty without a row.
  int32_t GetLevelReward(levels::LevelDifficulty difficulty) const;
  // The index of the next milestone; past the last, their number.
  int32_t GetMilestoneID(int32_t laps) const;
  // In laps. None past the last.
  std::optional<int32_t> NextMilestone(int32_t laps) const;

  bool featureEnabled = false;
  int32_t availableFromLevel = 0;
  framework::EventScheduleConfig scheduleConfig;
  // In laps, ascending.
  std::vector<int32_t> milestones;
  std::vector<DiceRollLevelRewards> levelRewards;
  player_data::TokensUpsellConfig tokensUpsellConfig;
  // Dice that are left at the end are exchanged, not dropped.
  bool tokenReplacementEnabled = false;
};

}  // namespace dice

SETTINGS_GETTER(DiceRollSettings, dice::DiceRollSettings)
