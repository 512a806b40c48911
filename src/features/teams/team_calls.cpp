/*
 * Turns typed calls into remote ones. Each method gives Invoke the remote name, the two callbacks
 * and then its own arguments, and returns nothing, so an answer reaches the caller only through
 * onResponse or onError. Two calls fetch members and the activity feed; the others post a player's
 * news. The descriptions at the top name the fields of the structures that these calls carry.
 */
#include "features/teams/team_calls.h"

#include "base/type.h"

namespace teams {

DESCRIBE(TeamActivityCustomMessageResponseDto) {}

DESCRIBE(StickerCollectionSetCompletedPostDto) {
  type.FIELD(collectionSetName);
}

DESCRIBE(TeamMemberDto) {
  type.FIELD(coreUserId).FIELD(level).FIELD(ostrelName);
}

// The parameters of different kinds of news lie side by side in one structure, so a reader must
// know the kind of message before picking a field.
DESCRIBE(CustomOperationParametersDto) {
  type.FIELD(operationPostcardCompletedId).FIELD(operationCardBackId).FIELD(operationQuestCompletedId);
  type.FIELD(operationEpisodeRaceId).FIELD(operationEpisodeChaseRank).FIELD(operationTeamEventId);
  type.FIELD(operationTeamEventMilestoneId).FIELD(operationStickerCollectionSetName);
}

DESCRIBE(GroupRequestFeedMessageDto) {
  type.FIELD(groupRequestId);
}

DESCRIBE(TeamActivityFeedMessageDto) {
  type.FIELD(id).FIELD(timestampMs).FIELD(teamActivityOperation).FIELD(operationTeamMember).FIELD(operationLevel);
  type.FIELD(customOperationParametersDto).FIELD(groupRequestFeedMessageDto);
}

// The result code travels beside the messages and isn't examined in this layer, so whoever
// receives the response has to look at it.
DESCRIBE(TeamActivityFeedResponseDto) {
  type.FIELD(resultCodeId).FIELD(messages);
}

// The ids go out together as one list argument, not as a call for each. An empty list is sent like
// any other.
void OstrelExtendedTeamsApi::GetTeamMembersFromCuids(const std::vector<int64_t>& coreUserIds,
                                                     OnResponse<std::vector<TeamMemberDto>> onResponse,
                                                     OnError onError) {
  Invoke("OstrelExtendedTeamsApi.getTeamMembersFromCuids", onResponse, onError, coreUserIds);
}

// Paging is left to the caller: offset and limit pass through without a range check or any memory
// of the last poll. Both are 32-bit integers, so swapping them would still compile.
void OstrelExtendedTeamsApi::PollTeamActivityFeed(int64_t chatId, int32_t offset, int32_t limit,
                                                  OnResponse<TeamActivityFeedResponseDto> onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.pollTeamActivityFeed", onResponse, onError, chatId, offset, limit);
}

// No player id is passed, here or in the other posts; the arguments describe only the news itself.
void OstrelExtendedTeamsApi::PostPlayerPurchasesSeasonPass(OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postPlayerPurchasesSeasonPass", onResponse, onError);
}

void OstrelExtendedTeamsApi::PostQuestCompleted(int64_t questCompletedId, OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postQuestCompleted", onResponse, onError, questCompletedId);
}

// The level goes out exactly as given, with no shift between an index and the number shown to
// players.
void OstrelExtendedTeamsApi::PostPlayerReachesLevelMessage(int32_t level, OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postPlayerReachesLevelMessage", onResponse, onError, level);
}

void OstrelExtendedTeamsApi::PostStickerCollectionCompleted(OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postStickerCollectionCompleted", onResponse, onError);
}

void OstrelExtendedTeamsApi::PostEpisodeRaceCompleted(int64_t episodeRaceId, OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postEpisodeRaceCompleted", onResponse, onError, episodeRaceId);
}

// Carries the rank, where the race above carries an id, so the two aren't interchangeable.
void OstrelExtendedTeamsApi::PostEpisodeChaseCompleted(int32_t episodeChaseRank, OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postEpisodeChaseCompleted", onResponse, onError, episodeChaseRank);
}

void OstrelExtendedTeamsApi::PostPostcardCompleted(int64_t postcardCompletedId, OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postPostcardCompleted", onResponse, onError, postcardCompletedId);
}

void OstrelExtendedTeamsApi::PostPlayerReachesEndOfContent(OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postPlayerReachesEndOfContent", onResponse, onError);
}

void OstrelExtendedTeamsApi::PostDiggingCompleted(OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postDiggingCompleted", onResponse, onError);
}

// The hard variant has a remote method of its own instead of a flag on the plain one. Globe
// trotting below does the same.
void OstrelExtendedTeamsApi::PostDiggingHardCompleted(OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postDiggingHardCompleted", onResponse, onError);
}

void OstrelExtendedTeamsApi::PostCardBackUnlocked(int64_t cardBackId, OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postCardBackUnlocked", onResponse, onError, cardBackId);
}

void OstrelExtendedTeamsApi::PostDiceRollCompleted(OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postDiceRollCompleted", onResponse, onError);
}

void OstrelExtendedTeamsApi::PostGlobeTrottingCompleted(OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postGlobeTrottingCompleted", onResponse, onError);
}

void OstrelExtendedTeamsApi::PostGlobeTrottingHardCompleted(OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postGlobeTrottingHardCompleted", onResponse, onError);
}

// The one post whose argument is a structure: the set is told by its name, and that field must
// stay in the description above to be carried.
void OstrelExtendedTeamsApi::PostStickerCollectionSetCompleted(const StickerCollectionSetCompletedPostDto& request,
                                                               OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postStickerCollectionSetCompleted", onResponse, onError, request);
}

// Both ids have the same type, so the compiler won't notice a swap. The event comes first and its
// milestone second, in the signature and in the call alike.
void OstrelExtendedTeamsApi::PostTeamEventMilestoneNews(int64_t teamEventId, int64_t teamEventMilestoneId,
                                                        OnPosted onResponse, OnError onError) {
  Invoke("OstrelExtendedTeamsApi.postTeamEventMilestoneNews", onResponse, onError, teamEventId, teamEventMilestoneId);
}

}  // namespace teams
