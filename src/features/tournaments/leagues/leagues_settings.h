#pragma once

#include <string>
#include <vector>

#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"
#include "framework/calendar/event_schedule.h"
#include "kit/competition/competition_week.h"

namespace tournaments {

ENUM(LeagueTier, Bronze = 0, Silver = 1, Gold = 2, Platinum = 3, Diamond = 4);

// The part of a day in which a bot plays.
struct PlayTimeSpan {
  static void Describe(base::Describing<PlayTimeSpan>& type);

  int32_t startHour = 0;
  int32_t startMinute = 0;
  int32_t endHour = 0;
  int32_t endMinute = 0;
};

struct LeagueBotSetting {
  static void Describe(base::Describing<LeagueBotSetting>& type);

  std::string profileName;
  int32_t weeklyStarsMin = 0;
  int32_t weeklyStarsMax = 0;
  int32_t activeDays = 7;
  int32_t starsPerDayMin = 0;
  int32_t starsPerDayMax = 0;
  std::vector<PlayTimeSpan> playTimes;
  float winRate = 0;
};

struct LeagueConfiguration {
  static void Describe(base::Describing<LeagueConfiguration>& type);

  int32_t TotalBots() const;

  LeagueTier tier = LeagueTier::Bronze;
  // From weak to strong.
  std::vector<LeagueBotSetting> botProfiles;
  // How many bots each profile has.
  std::vector<int32_t> botDistribution{2, 2, 2, 2, 1};
  int32_t topBotWeeklyStars = 0;
};

struct LeagueRewardSettings {
  static void Describe(base::Describing<LeagueRewardSettings>& type);

  // Null when there is none.
  const economy::TournamentRewardSetting* TryGetRewardByRank(int32_t rank) const;

  LeagueTier tier = LeagueTier::Bronze;
  std::vector<economy::TournamentRewardSetting> rewards{};
};

// One week of the leagues.
struct LeaguesTournamentScheduleConfig : kit::CompetitionWeek {
  static void Describe(base::Describing<LeaguesTournamentScheduleConfig>& type);
};

struct LeaguesTournamentSettings : virtual base::Object {
  static void Describe(base::Describing<LeaguesTournamentSettings>& type);

  int32_t BotsPerLeague() const { return playersPerLeague - 1; }
  // Null when there is none.
  const LeagueConfiguration* GetConfigurationForTier(LeagueTier tier) const;
  const LeagueRewardSettings* GetRewardSettingsForTier(LeagueTier tier) const;
  bool HasConfigurationForTier(LeagueTier tier) const { return GetConfigurationForTier(tier) != nullptr; }
  // To the current week, which begins on Thursday at midnight in Berlin.
  void RollWeeklySchedule(const base::ITimeProvider& timeProvider);

  bool isFeatureEnabled = false;
  LeaguesTournamentScheduleConfig scheduleConfig;
  // With the player.
  int32_t playersPerLeague = 10;
  std::vector<LeagueConfiguration> leagueConfigurations;
  int32_t promotionSlots = 3;
  int32_t demotionSlots = 3;
  std::vector<LeagueRewardSettings> leagueRewards;
  // The star tournament stays away so long after a week, so that the configuration can be refreshed.
  int32_t transitionCooldownSeconds = 120;
  // From claiming the rewards to fetching the configuration.
  int32_t delayedConfigFetchSeconds = 90;
  std::string remoteConfigName = "config_leaguestournament";
};

}  // namespace tournaments

SETTINGS_GETTER(LeaguesTournament, tournaments::LeaguesTournamentSettings)
