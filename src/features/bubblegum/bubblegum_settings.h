/*
 * Holds what can be configured about the event: whether, when and from which level it runs, the
 * gum goals, and the gum that a won level brings by difficulty.
 */
#pragma once

#include <vector>

#include "contracts/levels/level_difficulty.h"
#include "contracts/settings.h"
#include "framework/calendar/event_schedule.h"

namespace bubblegum {

struct BubblegumEventLevelRewards {
  static void Describe(base::Describing<BubblegumEventLevelRewards>& type);

  levels::LevelDifficulty difficulty{};
  // A row with 0 brings 0 gum; the fallback of GetLevelReward is for a missing row.
  int32_t numberOfBubblegum = 0;
};

struct BubblegumEventSettings : virtual base::Object {
  static void Describe(base::Describing<BubblegumEventSettings>& type);

  // 1 for a difficulty without a row.
  int32_t GetLevelReward(levels::LevelDifficulty difficulty) const;

  bool featureEnabled = false;
  int32_t availableFromLevel = 0;
  framework::EventScheduleConfig schedule;
  std::vector<int32_t> milestones;
  std::vector<BubblegumEventLevelRewards> levelRewards;
};

}  // namespace bubblegum

SETTINGS_GETTER(BubblegumEventSettings, bubblegum::BubblegumEventSettings)
