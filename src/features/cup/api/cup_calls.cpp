/*
 * Describes the fields of each message for base/type.h and sends the four calls. A call method
 * only pairs its request with the remote method's name and hands both callbacks to Invoke, so
 * results are judged by the caller. A field added to a struct in the header has to be added to its
 * description here as well.
 */
#include "features/cup/api/cup_calls.h"

#include "base/type.h"

namespace cup {

DESCRIBE(TournamentGetOrAssignRequestDto) {
  type.FIELD(tournamentId).FIELD(tournamentPluginId);
}

DESCRIBE(TournamentGetRequestDto) {
  type.FIELD(tournamentId).FIELD(tournamentPluginId);
}

// The session key that goes into the checksum is not among the fields.
DESCRIBE(TournamentPostScoreRequestDto) {
  type.FIELD(tournamentId).FIELD(tournamentPluginId).FIELD(scorerId).FIELD(stageId).FIELD(stageName).FIELD(score);
  type.FIELD(checksum);
}

DESCRIBE(FinalStageLeaderboardRequestDto) {
  type.FIELD(tournamentId);
}

DESCRIBE(ApiResultDto) {
  type.FIELD(resultCode);
}

DESCRIBE(OstrelPositionDto) {
  type.FIELD(initial).FIELD(end);
}

// A transition names its target by id, and the position holds the ranks that it applies to.
DESCRIBE(OstrelTransitionDto) {
  type.FIELD(id).FIELD(name).FIELD(nextStageId).FIELD(nextStageStartDate).FIELD(position);
}

DESCRIBE(OstrelCompetitionGroupConfigurationDto) {
  type.FIELD(prefix).FIELD(size).FIELD(scorerTypeId).FIELD(maxLimitCompetitionGroups).FIELD(assignmentPoolSize);
  type.FIELD(postScoreModeId).FIELD(matchmakingEnabled).FIELD(matchmakingAssignmentEnabled);
}

// Transitions and the group's configuration are nested messages with descriptions of their own.
DESCRIBE(OstrelStageDto) {
  type.FIELD(id).FIELD(startDate).FIELD(endDate).FIELD(name).FIELD(competitionGroupConfiguration).FIELD(transitions);
  type.FIELD(entryPoint).FIELD(weight).FIELD(metadata).FIELD(isFinal);
}

DESCRIBE(OstrelTournamentDto) {
  type.FIELD(id).FIELD(version).FIELD(startDate).FIELD(endDate).FIELD(name).FIELD(stages);
}

DESCRIBE(OstrelRankedScoreDto) {
  type.FIELD(scorerId).FIELD(score).FIELD(rank);
}

DESCRIBE(OstrelTournamentLeaderboardDto) {
  type.FIELD(id).FIELD(rankedScores);
}

// Shared by get, getOrAssign and postScore, so one alias in CupApi serves all three.
DESCRIBE(TournamentDataResponseDto) {
  type.FIELD(result).FIELD(tournament).FIELD(currentStage).FIELD(leaderboard).FIELD(serverTimeSeconds);
}

DESCRIBE(FinalStageLeaderboardResponseDto) {
  type.FIELD(result).FIELD(leaderboard);
}

// The text is the name on the server's side; it must stay as it is even if the C++ method is
// renamed.
void OstrelRavuriroApi::GetOrAssign(const TournamentGetOrAssignRequestDto& request,
                                    OnResponse<TournamentDataResponseDto> onResponse, OnError onError) {
  Invoke("OstrelRavuriroApi.getOrAssign", onResponse, onError, request);
}

void OstrelRavuriroApi::PostScore(const TournamentPostScoreRequestDto& request,
                                  OnResponse<TournamentDataResponseDto> onResponse, OnError onError) {
  Invoke("OstrelRavuriroApi.postScore", onResponse, onError, request);
}

// Its answer has a type of its own, with no tournament, stage or server time.
void OstrelRavuriroApi::GetFinalStageLeaderboard(const FinalStageLeaderboardRequestDto& request,
                                                 OnResponse<FinalStageLeaderboardResponseDto> onResponse,
                                                 OnError onError) {
  Invoke("OstrelRavuriroApi.getFinalStageLeaderboard", onResponse, onError, request);
}

void OstrelRavuriroApi::Get(const TournamentGetRequestDto& request, OnResponse<TournamentDataResponseDto> onResponse,
                            OnError onError) {
  Invoke("OstrelRavuriroApi.get", onResponse, onError, request);
}

}  // namespace cup
