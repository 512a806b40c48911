#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "contracts/settings.h"
#include "framework/calendar/event_schedule.h"
#include "kit/competition/daily_bots.h"
#include "player_data/settings/features/chest_for_rank.h"
#include "rules/cards/rank_and_suit.h"

namespace tug_of_war {

ENUM(TeamType, TeamJack = 0, TeamQueen = 1, TeamKing = 2)

struct TugOfWarSettings : virtual base::Object {
  static void Describe(base::Describing<TugOfWarSettings>& type);

  // A KeyNotFoundError for a team without one.
  rules::CardRank TeamTargetCard(TeamType team) const { return teamTargets.At(team); }

  int32_t eventAvailableFromLevel = 200;
  framework::EventScheduleConfig scheduleConfig;
  int32_t numberOfPlayersPerTeam = 20;
  // The cards that each team collects.
  base::OrderedMap<TeamType, rules::CardRank> teamTargets;
  // The bots of a team take them in turn.
  std::vector<kit::DailyBotSetting> botSettings;
};

struct TugOfWarUISettings : virtual base::Object {
  static void Describe(base::Describing<TugOfWarUISettings>& type);

  // The picture of the rank's chest, or else of its first reward. None for a rank with neither.
  std::optional<std::string> RewardIcon(int32_t rank) const;

  std::vector<player_data::ChestForRank> chestSettings;
};

}  // namespace tug_of_war

SETTINGS_GETTER(TugOfWarSettings, tug_of_war::TugOfWarSettings)
SETTINGS_GETTER(TugOfWarUISettings, tug_of_war::TugOfWarUISettings)
