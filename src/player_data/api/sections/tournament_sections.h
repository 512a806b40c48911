/*
 * Stores the player's standing in each kind of tournament as independent plain records. Although
 * they look alike, they differ in three ways that matter when copying between them: some give an
 * end and others a length, some count seconds and others milliseconds, and states are held as an
 * enum, a number or text. Nothing here converts or checks these, so the code that fills a record
 * has to follow its own form.
 */
#pragma once
// The server record's sections for tournaments and races.

#include "player_data/api/wire.h"

namespace player_data {

// FINISHED is 3 here but 2 in EpisodeRaceEventStateType, where 2 would mean ONGOING in this one.
// Convert between the two by name and not by number.
ENUM(TournamentStateType, NOT_STARTED = 0, STARTED = 1, ONGOING = 2, FINISHED = 3);
ENUM(EpisodeRaceEventStateType, NOT_STARTED = 0, STARTED = 1, FINISHED = 2);

struct StarTournamentUserDataDto {
  static void Describe(base::Describing<StarTournamentUserDataDto>& type);

  int64_t tournamentId = 0;
  int64_t tournamentStartSecond = 0;
  // A duration and not a point in time, so changing the start moves the end with it.
  int64_t tournamentLengthSeconds = 0;
  int32_t seed = 0;
  // Value-initialised to 0, which is NOT_STARTED.
  TournamentStateType tournamentState{};
};

struct StarTournamentUserStatsDto {
  static void Describe(base::Describing<StarTournamentUserStatsDto>& type);

  int32_t totalNumberOfCrowns = 0;
  int32_t maxNumberOfCrowns = 0;
  bool gotACrownOnLastTournament = false;
  int32_t highestRankedTournament = 0;
  int64_t lastParticipationTimestampSeconds = 0;
};

struct LeaguesTournamentUserDataDto {
  static void Describe(base::Describing<LeaguesTournamentUserDataDto>& type);

  int64_t id = 0;
  int64_t startSecond = 0;
  int64_t endSecond = 0;
  int32_t randomSeed = 0;
  TournamentStateType tournamentState{};
  // A bare number, so the type does not stop a value outside the known tiers.
  int32_t league = 0;  // A LeagueTier
  int32_t currentPlayerRank = 0;
  int32_t currentPlayerScore = 0;
  bool hasPendingRewards = false;
  // Separate from endSecond, so the end of an earlier tournament can be kept while the current one
  // has its own.
  int64_t lastTournamentEndSecond = 0;
};

struct EpisodeRaceTournamentUserDataDto {
  static void Describe(base::Describing<EpisodeRaceTournamentUserDataDto>& type);

  int64_t tournamentId = 0;
  int64_t tournamentStartSecond = 0;
  int64_t tournamentLengthSeconds = 0;
  // Text that can be absent, where the star and leagues records use TournamentStateType. Test it
  // before comparing.
  base::OptionalText tournamentPhase{};
  int32_t tier = 0;
  int32_t playerRank = 0;
  int32_t levelsWinStreak = 0;
  int32_t racesStarted = 0;
  int32_t randomSeed = 0;
  int64_t firstBotWinningSecond = 0;
};

struct EpisodeRaceEventUserDataDto {
  static void Describe(base::Describing<EpisodeRaceEventUserDataDto>& type);

  EpisodeRaceEventStateType eventState{};
  bool playerHasJoinedEvent = false;
  // Neither the presence nor the length of the list is assured after reading, so check both before
  // taking an element.
  WireList<int32_t> tournamentWinsByTier{std::in_place};
  int64_t eventId = 0;
};

struct EpisodeChaseUserDataDto {
  static void Describe(base::Describing<EpisodeChaseUserDataDto>& type);

  int64_t joinedEventId = 0;
  int32_t numChasesStarted = 0;
  int64_t joinedTournamentId = 0;
  int32_t startLevelOrdinal = 0;
  int32_t randomSeed = 0;
  // Dates in this record are in milliseconds: a race of one hour spans 3,600,000, not 3,600.
  int64_t joinedTournamentStartDate = 0;  // Unix milliseconds
  int64_t joinedTournamentEndDate = 0;    // Unix milliseconds
  bool playerHasFinishedTournament = false;
  // Stays 0 by default, so look at the flag above before treating it as a date.
  int64_t playerFinishedTournamentDate = 0;     // Unix milliseconds
  int32_t joinedTournamentProgressionType = 0;  // A LevelProgressionType
};

struct TugOfWarPlayerDataDto {
  static void Describe(base::Describing<TugOfWarPlayerDataDto>& type);

  int64_t tournamentId = 0;
  int64_t tournamentStartSecond = 0;
  int64_t tournamentEndSecond = 0;
  // Held as a plain number, not as the TournamentStateType used by the star and leagues records,
  // so the compiler will not catch a mix-up.
  int32_t tournamentState = 0;  // A TournamentState
  int32_t teamType = 0;
  // Team totals have 64 bits, while the rank and the team types have 32.
  int64_t teamScore = 0;  // We send 0.
  int32_t opponentTeamType = 0;
  int64_t opponentTeamScore = 0;  // We send 0.
  int64_t playerScore = 0;
  int32_t playerRank = 0;  // We send 0.
  int32_t randomSeed = 0;
  bool infoPopupShownOnce = false;
};

struct EndOfContentUserDataDto {
  static void Describe(base::Describing<EndOfContentUserDataDto>& type);

  int64_t endOfContentTournamentStartSecond = 0;
  int64_t endOfContentTournamentEndSecond = 0;
  int32_t levelsWon = 0;
  bool hasSeenLevelsCompletedPopup = false;
  bool hasSeenStartPopup = false;
  int32_t randomSeed = 0;
  int32_t crownsWon = 0;
  int64_t id = 0;
  int32_t rank = 0;
};

struct RavuriroTournamentStageDto {
  static void Describe(base::Describing<RavuriroTournamentStageDto>& type);

  int64_t stageId = 0;
  bool hasSeenTeaserPopup = false;
  bool hasSeenStageIntroPopup = false;
  bool hasCollectedReward = false;
  bool hasSeenCooldownPopup = false;
};

struct RavuriroTournamentRecordDto {
  static void Describe(base::Describing<RavuriroTournamentRecordDto>& type);

  base::OptionalText tournamentId{};
  // Optional as a whole: when it is absent there is neither an id nor a status to read, so test it
  // before looking inside.
  std::optional<LiveOpsRecordDto> liveOpsRecord{};
  bool hasSeenTournamentBeginsPopup = false;
  bool hasSeenGrandWinnersPopup = false;
  bool hasSeenKnockedOutPopup = false;
  // Popup flags for a stage live with that stage, so they stay apart from the tournament's own
  // flags above.
  WireList<RavuriroTournamentStageDto> stages{std::in_place};
};

struct RavuriroTournamentUserDataDto {
  static void Describe(base::Describing<RavuriroTournamentUserDataDto>& type);

  WireList<RavuriroTournamentRecordDto> records{std::in_place};
};

}  // namespace player_data
