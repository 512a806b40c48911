/*
 * Brings the race into a wanted state through its registered services and its saved record.
 */
#pragma once
// Short cuts for the race's stories and pictures.

#include "features/race/race.h"
#include "features/race/race_records.h"
#include "player_data/saves/player_data_service.h"

namespace race {

inline IEpisodeRaceTournament& Race() {
  return Services::EpisodeRaceTournament();
}

inline framework::Persisted<EpisodeRaceTournamentUserData> RaceRecord() {
  return Services::PlayerData().GetPersistedData<EpisodeRaceTournamentUserData>();
}

inline void SetStreak(int32_t wins) {
  RaceRecord().Modify([wins](EpisodeRaceTournamentUserData& data) { data.levelsWinStreak = wins; });
}

// The event is joined before the race starts, and then tiers are started one after another: asking
// for 3 from tier 1 starts two more. A higher tier isn't lowered. The tier must be one that
// StartNextTier can reach, or the loop doesn't end.
inline void StartARace(int32_t tier = 1) {
  Services::EpisodeRaceEvent().JoinEvent();
  Race().StartTournament();
  while (Race().TierSettings().tier < tier) Race().StartNextTier();
}

// From the race's start.
inline base::TimeSpan TimeOfTheFirstBot() {
  return base::TimeSpan::FromSeconds(static_cast<double>(RaceRecord().Value().firstBotWinningSecond));
}

}  // namespace race
