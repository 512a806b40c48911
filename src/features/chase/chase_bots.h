#pragma once

#include "features/chase/chase_settings.h"
#include "kit/competition/bots.h"

namespace chase {

// Each entry is the levels that a bot has won. A bot stops when it has them all, or after 2000 attempts.
kit::BotEntries GenerateEntries(const EpisodeChaseSettings& settings, int32_t seed);
// Raises each bot's finishing entry by a thousand for itself and for each that finishes later, so that the order of
// the values is the order of arrival.
void SeparateFinishers(kit::BotEntries& entries, int32_t levelsToWin);

}  // namespace chase
