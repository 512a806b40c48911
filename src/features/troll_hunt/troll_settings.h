#pragma once

#include <vector>

#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"
#include "framework/calendar/event_schedule.h"

namespace troll_hunt {

// The chest for hunts of these lengths.
struct CatchTheTrollTierSettings {
  static void Describe(base::Describing<CatchTheTrollTierSettings>& type);

  int32_t minDistance = 4;
  int32_t maxDistance = 11;
  std::vector<economy::SingleReward> rewards{};
};

struct CatchTheTrollSettings : virtual base::Object {
  static void Describe(base::Describing<CatchTheTrollSettings>& type);

  // Null if no tier holds it.
  const CatchTheTrollTierSettings* TierFor(int32_t distance) const;

  bool isFeatureEnabled = false;
  int32_t unlockLevel = 20;
  int32_t randomSpawnChancePercentage = 50;
  // After the last hunt's deadline, or the event's start.
  int32_t cooldownTimeInMinutes = 5;
  // After the program's start.
  int32_t sessionInitialTimeInMinutes = 10;
  // For each level to win.
  int32_t timerMultiplierInSeconds = 130;
  // Before the deadline.
  int32_t timerOfLocalNotificationsInSeconds = 300;
  framework::EventScheduleConfig schedule;
  // The shortest hunt first.
  std::vector<CatchTheTrollTierSettings> tierSettingsList;
  // A cheat turns it on.
  bool IsDebugViewEnabled = false;
};

}  // namespace troll_hunt

SETTINGS_GETTER(CatchTheTroll, troll_hunt::CatchTheTrollSettings)
