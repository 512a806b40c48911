#pragma once
// The saved records. The server keeps all three.

#include <cstdint>

#include "base/random.h"

namespace end_of_content {

struct EndOfContentUserData {
  static void Describe(base::Describing<EndOfContentUserData>& type);

  // It runs, or waits for its rewards.
  bool HasTournament() const { return endOfContentTournamentStartSecond > 0; }
  void Leave() { endOfContentTournamentStartSecond = endOfContentTournamentEndSecond = 0; }

  // Of the last one that was started.
  int64_t id = 0;
  int64_t endOfContentTournamentStartSecond = 0;
  int64_t endOfContentTournamentEndSecond = 0;
  int32_t levelsWon = 0;
  int32_t crownsWon = 0;
  // Since the last reward.
  bool hasSeenLevelsCompletedPopup = false;
  bool hasSeenStartPopup = false;
  base::SerializableRandomSeed randomSeed{};
  // After the last win, or at the end.
  int32_t rank = 0;
  // At an early end: new levels came, or the date was wrong. Only this device knows it.
  int32_t paidRank = 0;
};

// Over all weeks in which a player has won crowns. Only the server works these out.
struct StarTournamentUserStatsData {
  static void Describe(base::Describing<StarTournamentUserStatsData>& type);

  bool HasPlayedInStarTournament() const { return lastParticipationTimestampSeconds > 0; }

  int32_t totalNumberOfCrowns = 0;
  int32_t maxNumberOfCrowns = 0;
  bool gotACrownOnLastTournament = false;
  // 0 until a week has ended.
  int32_t highestRankedTournament = 0;
  int64_t lastParticipationTimestampSeconds = 0;
};

struct EndOfContentLevelProgressionData {
  static void Describe(base::Describing<EndOfContentLevelProgressionData>& type);
  bool operator==(const EndOfContentLevelProgressionData&) const = default;

  int32_t LevelIndex = 0;
  // How often the list has been played through in this tournament.
  int32_t ProgressionCycle = 0;
};

}  // namespace end_of_content
