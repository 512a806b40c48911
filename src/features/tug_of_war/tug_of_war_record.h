#pragma once

#include "base/random.h"
#include "features/tug_of_war/tug_of_war_settings.h"
#include "kit/competition/tournament.h"

namespace tug_of_war {

struct TugOfWarUserData {
  static void Describe(base::Describing<TugOfWarUserData>& type);

  // The Unix second at which its days began.
  int64_t tournamentId = 0;
  int64_t tournamentStartSecond = 0;
  int64_t tournamentEndSecond = 0;
  TeamType team = TeamType::TeamJack;
  TeamType opponentTeam = TeamType::TeamJack;
  int64_t playerScore = 0;
  // Of the bots, their names and the teams.
  base::SerializableRandomSeed randomSeed{};
  kit::TournamentState tournamentState = kit::TournamentState::NotStarted;
  // Kept from war to war.
  bool infoPopupShownOnce = false;
  // Of an end on a wrong date, which has paid by it. Only this device knows it.
  int32_t paidPosition = 0;
  int32_t paidTeamPlace = 0;
};

}  // namespace tug_of_war
