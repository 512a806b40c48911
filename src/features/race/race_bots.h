#pragma once
// The rivals' whole course is drawn beforehand. The order of the draws is what brings them back after a restart.

#include "base/random.h"
#include "features/race/race_settings.h"
#include "kit/competition/bots.h"

namespace race {

// The last of several is a spare, and is never drawn.
const EpisodeRaceBotSetting& DrawProfile(const std::vector<EpisodeRaceBotSetting>& profiles, base::IRandom& random);
// Moves the bot's clock on, and answers whether it has won the level.
bool PlayALevel(const EpisodeRaceBotSetting& profile, int32_t& second, base::IRandom& random);

// Each entry is a bot's streak. A bot stops at the target, or after a hundred levels.
kit::BotEntries GenerateEntries(const EpisodeRaceTierSettingsData& tier, base::IRandom& random);
// The race's length, if no bot gets there before.
int64_t FirstBotWinningSecond(const kit::BotEntries& entries, int32_t target, int64_t lengthSeconds);

}  // namespace race
