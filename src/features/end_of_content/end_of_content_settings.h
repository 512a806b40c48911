#pragma once

#include <vector>

#include "base/time.h"
#include "contracts/economy/rank_reward.h"
#include "contracts/economy/reward_bundle.h"
#include "contracts/settings.h"
#include "kit/competition/competition_week.h"
#include "kit/competition/daily_bots.h"
#include "player_data/settings/features/chest_for_rank.h"

namespace end_of_content {

struct EndOfContentTournamentConfig : kit::CompetitionWeek {
  static constexpr int64_t WeekSeconds = 604800;
  // Monday 5 January 1970, 06:59 UTC.
  static constexpr int64_t WeekAnchorOffsetSeconds = 370740;

  static void Describe(base::Describing<EndOfContentTournamentConfig>& type);

  // To the week that contains the moment.
  void RollWeeklySchedule(int64_t now);
};

struct EndOfContentSettings : virtual base::Object {
  // For a won level, and what is shown as lost with one that is given up.
  static constexpr int32_t WinCrowns = 1;
  static constexpr int32_t QuitCrowns = 1;

  static void Describe(base::Describing<EndOfContentSettings>& type);

  // With the chest that stands for it, if any. A rank without a row wins a free entry.
  economy::RewardBundle GetRewardByRank(int32_t rank) const;

  bool featureEnabled = false;
  bool autoRollEnabled = false;
  EndOfContentTournamentConfig tournamentConfig;
  // With the player.
  int32_t numberOfTournamentPlayers = 20;
  // The bots take these in turn.
  std::vector<kit::DailyBotSetting> botSettings;
  // For a player who joins after the first day, the bots have played since midnight.
  bool botHeadStart = false;
  // The catalog replaces these.
  std::vector<economy::RankReward> rewards;
  std::vector<player_data::ChestForRank> chestSettings;
};

}  // namespace end_of_content

SETTINGS_GETTER(EndOfContentSettings, end_of_content::EndOfContentSettings)
