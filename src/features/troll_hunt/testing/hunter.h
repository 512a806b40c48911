#pragma once

#include "features/troll_hunt/troll_service.h"

namespace troll_hunt {

// The next win at which a hunt may begin starts one of this length, for a chest of two undos and a wildcard.
inline void LureTheTroll(int32_t distance) {
  CatchTheTrollSettings& settings = Settings::CatchTheTroll();
  settings.randomSpawnChancePercentage = 100;
  settings.sessionInitialTimeInMinutes = 0;
  settings.tierSettingsList = {
      {distance, distance, {{economy::RewardType::Undo, 2}, {economy::RewardType::WildCards, 1}}}};
}

}  // namespace troll_hunt
