#pragma once

#include "features/tug_of_war/tug_of_war_settings.h"
#include "kit/competition/bots.h"

namespace tug_of_war {

struct BothTeams {
  // One fewer, to leave room for the player.
  kit::BotEntries teammates;
  kit::BotEntries opponents;
};

// For a week, however long the war is.
BothTeams GenerateTeams(const TugOfWarSettings& settings, int32_t seed);

}  // namespace tug_of_war
