#pragma once

#include <vector>

#include "contracts/settings.h"
#include "framework/calendar/event_schedule.h"
#include "rewards/popup/rewards_popup_settings.h"

namespace race {

struct EpisodeRaceBotSetting {
  static void Describe(base::Describing<EpisodeRaceBotSetting>& type);

  // Times that are the wrong way round are refused, and don't stay.
  void Check();

  // For one attempt; the upper bound is never drawn.
  int32_t timePerLevelMinSeconds = 60;
  int32_t timePerLevelMaxSeconds = 120;
  float winRate = 1;
};

struct EpisodeRaceEventSettings : virtual base::Object {
  static void Describe(base::Describing<EpisodeRaceEventSettings>& type);

  int32_t eventAvailableFromLevel = 50;
  framework::EventScheduleConfig scheduleConfig;
  // The server sends it, but a race lasts as long as its window.
  int64_t eventLengthSeconds = 86400;
};

struct EpisodeRaceTierSettingsData {
  static void Describe(base::Describing<EpisodeRaceTierSettingsData>& type);

  // From 1.
  int32_t tier = 0;
  // The wins in a row that finish it.
  int32_t levelsWinStreak = 0;
  // With the player.
  int32_t numPlayers = 0;
  std::vector<EpisodeRaceBotSetting> botSettings;
};

struct EpisodeRaceTournamentSettings : virtual base::Object {
  static void Describe(base::Describing<EpisodeRaceTournamentSettings>& type);

  // Null when there is none.
  const EpisodeRaceTierSettingsData* GetSettingsForTier(int32_t tier) const;
  int32_t NumberOfTiers() const { return static_cast<int32_t>(tierSettings.size()); }

  std::vector<EpisodeRaceTierSettingsData> tierSettings;
};

// Times are in seconds.
struct EpisodeRaceVisualSettings : virtual base::Object {
  static void Describe(base::Describing<EpisodeRaceVisualSettings>& type);

  // Null when there is none.
  const rewards::ChestRewardsVisualSettings* GetVisualSettingsFor(economy::ChestType chestType) const;

  std::vector<rewards::ChestRewardsVisualSettings> chestVisuals;
  float winRaceAutoCollectRewardsDelay = 4;
  float loseRaceAutoRestartTournamentDelay = 4;
  float participantProgressBarAnimationTime = 1;
};

}  // namespace race

SETTINGS_GETTER(EpisodeRaceEvent, race::EpisodeRaceEventSettings)
SETTINGS_GETTER(EpisodeRaceTournament, race::EpisodeRaceTournamentSettings)
SETTINGS_GETTER(EpisodeRaceVisualSettings, race::EpisodeRaceVisualSettings)
