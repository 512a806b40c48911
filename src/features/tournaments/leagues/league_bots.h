#pragma once
// A league's opponents. Each has a profile that says how many stars it earns, on how many days and at what hours.
// The order of the draws is fixed: the same seed must give the same week on every device.

#include <vector>

#include "base/random.h"
#include "features/tournaments/leagues/leagues_settings.h"
#include "kit/competition/bots.h"

namespace tournaments {

// One profile for each bot, shuffled.
std::vector<LeagueBotSetting> SelectBots(const LeagueConfiguration& league, base::IRandom& random);
kit::BotEntries GenerateBotEntries(int64_t id, const LeagueBotSetting& profile, base::TimeSpan length,
                                   base::IRandom& random);
// The bots have the ids from 1 on. A league without profiles has none.
kit::BotEntries GenerateLeagueEntries(const LeagueConfiguration& league, base::TimeSpan length, int32_t seed);

}  // namespace tournaments
