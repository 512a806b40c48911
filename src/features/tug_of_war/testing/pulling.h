#pragma once
// Short cuts for the war's stories and pictures.

#include "features/tug_of_war/tug_of_war.h"
#include "features/tug_of_war/tug_of_war_record.h"
#include "player_data/saves/player_data_service.h"

namespace tug_of_war {

inline const base::DateTime saturday = base::DateTime::Utc(2025, 6, 7, 12);

inline ITugOfWarService& War() {
  return Services::TugOfWar();
}

// In place of the teams that were drawn.
inline void BeInTeam(TeamType team, TeamType opponents) {
  War().UpdateTournament();
  Services::PlayerData().GetPersistedData<TugOfWarUserData>().Modify([&](TugOfWarUserData& data) {
    data.team = team;
    data.opponentTeam = opponents;
  });
}

}  // namespace tug_of_war
