#pragma once

#include "base/random.h"
#include "features/tug_of_war/tug_of_war_settings.h"
#include "kit/competition/bots.h"

namespace tug_of_war {

// Each day a bot draws its points, and earns them one by one, evenly over its play times.
kit::BotEntries GenerateEntries(const std::vector<TugOfWarBotSetting>& botSettings, int32_t numBots, int32_t days,
                                base::IRandom& random);

struct BothTeams {
  // One fewer, to leave room for the player.
  kit::BotEntries teammates;
  kit::BotEntries opponents;
};

// For a week, however long the war is.
BothTeams GenerateTeams(const TugOfWarSettings& settings, int32_t seed);

}  // namespace tug_of_war
