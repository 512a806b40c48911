#pragma once

#include "base/time.h"
#include "contracts/levels/level_progression_service.h"
#include "features/race/race_records.h"

namespace chase {

struct EpisodeChaseUserData {
  static void Describe(base::Describing<EpisodeChaseUserData>& type);

  // All but the first two fields.
  void ResetTournamentData() { *this = {.joinedEventId = joinedEventId, .numChasesStarted = numChasesStarted}; }

  base::SerializableId joinedEventId{};
  int32_t numChasesStarted = 0;
  // The Unix millisecond of its start.
  base::SerializableId joinedTournamentId{};
  // Below 1 for a chase that began in an earlier week of rounds.
  int32_t startLevelOrdinal = 0;
  base::SerializableRandomSeed randomSeed{};
  base::SerializableDateTimeUtc joinedTournamentStartDate{};
  base::SerializableDateTimeUtc joinedTournamentEndDate{};
  levels::LevelProgressionType joinedTournamentProgressionType = levels::LevelProgressionType::Main;
  bool playerHasFinishedTournament = false;
  base::SerializableDateTimeUtc playerFinishedTournamentDate{};
  // In which its rounds are counted. 0 for levels, and between two weeks. Only this device knows it.
  int64_t weekOfTheRounds = 0;
};

struct EpisodeChasePopupUserData : race::ShownStandings {
  static void Describe(base::Describing<EpisodeChasePopupUserData>& type);
};

// What a chase counts: levels, and after the last of them rounds.
int32_t LevelDisplayOrdinal(levels::LevelProgressionType progression);
// 0 for levels.
int64_t WeekOfTheRounds(levels::LevelProgressionType progression);
int32_t NumLevelsLeftInProgression();

}  // namespace chase
