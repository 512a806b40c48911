/*
 * Describes the tournament and race records for the shared reading and writing code. Most are flat
 * lists of members, but the Ravuriro data runs three levels deep, from records to a single record
 * to its stages. Each body follows the order of its struct, which makes a forgotten member easy to
 * spot when the two are compared.
 */
#include "player_data/api/sections/tournament_sections.h"

#include "base/type.h"

namespace player_data {

DESCRIBE(StarTournamentUserDataDto) {
  // Start and length are described, but no end: a reader has to add them, so a start of 1,000 and
  // a length of 3,600 give 4,600.
  type.FIELD(tournamentId).FIELD(tournamentStartSecond).FIELD(tournamentLengthSeconds).FIELD(seed);
  type.FIELD(tournamentState);
}

DESCRIBE(StarTournamentUserStatsDto) {
  type.FIELD(totalNumberOfCrowns).FIELD(maxNumberOfCrowns).FIELD(gotACrownOnLastTournament);
  type.FIELD(highestRankedTournament).FIELD(lastParticipationTimestampSeconds);
}

DESCRIBE(LeaguesTournamentUserDataDto) {
  // Here the end is a member of its own, so nothing has to be added, and id, startSecond and
  // endSecond lack the tournament prefix of the star record.
  type.FIELD(id).FIELD(startSecond).FIELD(endSecond).FIELD(randomSeed).FIELD(tournamentState).FIELD(league);
  type.FIELD(currentPlayerRank).FIELD(currentPlayerScore).FIELD(hasPendingRewards).FIELD(lastTournamentEndSecond);
}

DESCRIBE(EpisodeRaceTournamentUserDataDto) {
  type.FIELD(tournamentId).FIELD(tournamentStartSecond).FIELD(tournamentLengthSeconds).FIELD(tournamentPhase);
  type.FIELD(tier).FIELD(playerRank).FIELD(levelsWinStreak).FIELD(racesStarted).FIELD(randomSeed);
  type.FIELD(firstBotWinningSecond);
}

DESCRIBE(EpisodeRaceEventUserDataDto) {
  // The joined flag is sent apart from the state, so an event can be described as started without
  // the player taking part.
  type.FIELD(eventState).FIELD(playerHasJoinedEvent).FIELD(tournamentWinsByTier).FIELD(eventId);
}

DESCRIBE(EpisodeChaseUserDataDto) {
  type.FIELD(joinedEventId).FIELD(numChasesStarted).FIELD(joinedTournamentId).FIELD(startLevelOrdinal);
  // The two dates are in milliseconds, unlike the second counts in the other races and
  // tournaments.
  type.FIELD(randomSeed).FIELD(joinedTournamentStartDate).FIELD(joinedTournamentEndDate);
  type.FIELD(playerHasFinishedTournament).FIELD(playerFinishedTournamentDate).FIELD(joinedTournamentProgressionType);
}

DESCRIBE(TugOfWarPlayerDataDto) {
  // Has an explicit end like the leagues, not a length like the star tournament.
  type.FIELD(tournamentId).FIELD(tournamentStartSecond).FIELD(tournamentEndSecond).FIELD(tournamentState);
  type.FIELD(teamType).FIELD(teamScore).FIELD(opponentTeamType).FIELD(opponentTeamScore).FIELD(playerScore);
  type.FIELD(playerRank).FIELD(randomSeed).FIELD(infoPopupShownOnce);
}

DESCRIBE(EndOfContentUserDataDto) {
  type.FIELD(endOfContentTournamentStartSecond).FIELD(endOfContentTournamentEndSecond).FIELD(levelsWon);
  type.FIELD(hasSeenLevelsCompletedPopup).FIELD(hasSeenStartPopup).FIELD(randomSeed).FIELD(crownsWon).FIELD(id);
  type.FIELD(rank);
}

DESCRIBE(RavuriroTournamentStageDto) {
  type.FIELD(stageId).FIELD(hasSeenTeaserPopup).FIELD(hasSeenStageIntroPopup).FIELD(hasCollectedReward);
  type.FIELD(hasSeenCooldownPopup);
}

DESCRIBE(RavuriroTournamentRecordDto) {
  // The liveOpsRecord member is a nested record, so its own id and status do not clash with the
  // members around it.
  type.FIELD(tournamentId).FIELD(liveOpsRecord).FIELD(hasSeenTournamentBeginsPopup).FIELD(hasSeenGrandWinnersPopup);
  type.FIELD(hasSeenKnockedOutPopup).FIELD(stages);
}

DESCRIBE(RavuriroTournamentUserDataDto) {
  type.FIELD(records);
}

}  // namespace player_data
