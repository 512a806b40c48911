#pragma once

#include <string>
#include <vector>

#include "base/enum.h"
#include "base/id.h"
#include "base/random.h"
#include "framework/persistence/persisted.h"
#include "kit/competition/standings.h"

namespace race {

// Only the server's copy is ever Finished.
ENUM(EpisodeRaceEventState, NotStarted = 0, Started = 1, Finished = 2)

struct EpisodeRaceEventUserData {
  static void Describe(base::Describing<EpisodeRaceEventUserData>& type);

  void IncrementTournamentWinByTier(int32_t tier);

  EpisodeRaceEventState eventState = EpisodeRaceEventState::NotStarted;
  bool playerHasJoinedEvent = false;
  // Tiers count from 1, so the first stays 0.
  std::vector<int32_t> tournamentWinsByTier{};
  base::SerializableId eventId{};
};

struct EpisodeRaceTournamentUserData {
  static constexpr char notStartedPhase[] = "EpisodeRaceTournamentNotStartedPhase";
  static constexpr char ongoingPhase[] = "EpisodeRaceTournamentOngoingPhase";

  static void Describe(base::Describing<EpisodeRaceTournamentUserData>& type);

  // The server's copy may name a phase on the way in or out. Such a race goes on.
  bool IsStarted() const { return !tournamentPhase.empty() && tournamentPhase != notStartedPhase; }

  int64_t tournamentId = 0;
  int64_t tournamentStartSecond = 0;
  int64_t tournamentLengthSeconds = 0;
  std::string tournamentPhase{};
  int32_t tier = 1;
  // As last seen at home.
  int32_t playerRank = 1;
  int32_t levelsWinStreak = 0;
  // In this tier.
  int32_t racesStarted = 0;
  base::SerializableRandomSeed randomSeed{};
  // From here on the bots stand still.
  int64_t firstBotWinningSecond = 0;
};

struct ShownParticipant {
  static void Describe(base::Describing<ShownParticipant>& type);

  int64_t id = 0;
  std::string name{};
  int32_t dataValue = 0;
};

// Where everybody stood when a popup last showed them. The next one lets them set off from there.
struct ShownStandings : framework::IClientOnlyData {
  // 0 for a newcomer.
  int32_t ValueOf(int64_t id) const;
  void Set(const kit::Standings& standings);

  std::vector<ShownParticipant> participants{};
};

struct EpisodeRacePopupUserData : ShownStandings {
  static void Describe(base::Describing<EpisodeRacePopupUserData>& type);
};

}  // namespace race
