/*
 * Holds the values a chase is tuned by: when and from which level it runs, how long the race is,
 * who takes part and how the popup is timed. The getters at the end give the rest of the program
 * access to the two sections.
 */
#pragma once

#include "features/race/race_settings.h"

namespace chase {

using EpisodeChaseBotSettings = race::EpisodeRaceBotSetting;

struct EpisodeChaseSettings : virtual base::Object {
  static void Describe(base::Describing<EpisodeChaseSettings>& type);

  bool featureEnabled = false;
  int32_t eventAvailableFromLevel = 50;
  framework::EventScheduleConfig scheduleConfig;
  // The wins that finish it.
  int32_t chaseLevelsCount = 0;
  // With the player.
  int32_t numPlayers = 0;
  // The bots' entries are generated from these. There are numPlayers - 1 bots, so five players
  // make four.
  std::vector<EpisodeChaseBotSettings> botSettings;
};

// Times are in seconds.
struct EpisodeChaseVisualSettings : virtual base::Object {
  static void Describe(base::Describing<EpisodeChaseVisualSettings>& type);

  rewards::ChestRewardsVisualSettings chestVisuals;
  float winRaceAutoCollectRewardsDelay = 4;
  float participantProgressBarAnimationTime = 1;
};

}  // namespace chase

SETTINGS_GETTER(EpisodeChase, chase::EpisodeChaseSettings)
SETTINGS_GETTER(EpisodeChaseVisualSettings, chase::EpisodeChaseVisualSettings)
