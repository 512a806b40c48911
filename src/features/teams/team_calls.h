#pragma once
// The calls of a team's feed.

#include "player_data/api/calls.h"

namespace teams {

using player_data::OnError;
using player_data::OnResponse;
using player_data::WireList;

// These numbers are compared with what comes over the wire, so an entry must keep its value.
// Messages carry a plain integer, which leaves room for a number that has no entry here, and the
// mapping has to cope with it.
ENUM(TeamActivityOperationType, KICKED = 1, BANNED = 2, REMOVED = 3, ADDED = 4, OWNERSHIP_CHANGED = 5,
     APPLICATION_ADDED = 6, APPLICATION_ID = 7, CUSTOM_MESSAGE_PLAYER_REACHES_LEVEL = 8,
     CUSTOM_MESSAGE_PLAYER_PURCHASES_SEASON_PASS = 9, CUSTOM_MESSAGE_PLAYER_PLAYER_REACHES_END_OF_CONTENT = 10,
     GROUP_REQUEST_CREATED = 11, GROUP_REQUEST_FULFILLED = 12, GROUP_REQUEST_CLAIMED = 13,
     CUSTOM_MESSAGE_POSTCARD_COMPLETED = 14, CUSTOM_MESSAGE_CARD_BACK_UNLOCKED = 15,
     CUSTOM_MESSAGE_QUEST_COMPLETED = 16, CUSTOM_MESSAGE_EPISODE_RACE_COMPLETED = 17,
     CUSTOM_MESSAGE_EPISODE_CHASE_COMPLETED = 18, CUSTOM_MESSAGE_DIGGING_COMPLETED = 19,
     CUSTOM_MESSAGE_WEEKLY_CHALLENGE_WON = 20, CUSTOM_MESSAGE_TEAM_EVENT_MILESTONE_NEWS = 21,
     CUSTOM_MESSAGE_DICE_ROLL_COMPLETED = 22, CUSTOM_MESSAGE_GLOBE_TROTTING_COMPLETED = 23,
     CUSTOM_MESSAGE_STICKER_COLLECTION_COMPLETED = 24, CUSTOM_MESSAGE_STICKER_COLLECTION_SET_COMPLETED = 25,
     CUSTOM_MESSAGE_DIGGING_HARD_COMPLETED = 26, CUSTOM_MESSAGE_GLOBE_TROTTING_HARD_COMPLETED = 27);

// Has no fields: the answer to a post tells no more than that it came.
struct TeamActivityCustomMessageResponseDto {
  static void Describe(base::Describing<TeamActivityCustomMessageResponseDto>& type);
};

struct StickerCollectionSetCompletedPostDto {
  static void Describe(base::Describing<StickerCollectionSetCompletedPostDto>& type);

  base::OptionalText collectionSetName{};
};

struct TeamMemberDto {
  static void Describe(base::Describing<TeamMemberDto>& type);

  int64_t coreUserId = 0;
  int32_t level = 0;
  base::OptionalText ostrelName{};
};

// One structure serves all the custom operations. A message fills what its own operation needs,
// and the rest keep their defaults, so a 0 here can mean that the field does not apply.
struct CustomOperationParametersDto {
  static void Describe(base::Describing<CustomOperationParametersDto>& type);

  int64_t operationPostcardCompletedId = 0;
  int64_t operationCardBackId = 0;
  int64_t operationQuestCompletedId = 0;
  int64_t operationEpisodeRaceId = 0;
  int32_t operationEpisodeChaseRank = 0;
  int64_t operationTeamEventId = 0;
  int64_t operationTeamEventMilestoneId = 0;
  base::OptionalText operationStickerCollectionSetName{};
};

struct GroupRequestFeedMessageDto {
  static void Describe(base::Describing<GroupRequestFeedMessageDto>& type);

  int64_t groupRequestId = 0;
};

struct TeamActivityFeedMessageDto {
  static void Describe(base::Describing<TeamActivityFeedMessageDto>& type);

  int32_t id = 0;
  // Unix time in milliseconds, unlike the seconds in which the participation of members is
  // reckoned.
  int64_t timestampMs = 0;
  int32_t teamActivityOperation = 0;  // A TeamActivityOperationType
  // The core user id of the member it is about. TeamService looks up the name for it, and drops
  // the activity if none is found.
  int64_t operationTeamMember = 0;
  int64_t operationLevel = 0;
  // Empty when the message came without parameters. Whether that matters depends on the operation:
  // a postcard message (14) is then dropped, a sticker set message (25) is still shown.
  std::optional<CustomOperationParametersDto> customOperationParametersDto{};
  std::optional<GroupRequestFeedMessageDto> groupRequestFeedMessageDto{};
};

struct TeamActivityFeedResponseDto {
  static void Describe(base::Describing<TeamActivityFeedResponseDto>& type);

  // TeamService takes 1 for success and throws on any other code, so the default of 0 does not
  // pass for a feed that was read.
  int32_t resultCodeId = 0;
  // Starts as an empty list, not as no list. Readers still have to allow for none, as TeamService
  // does with value_or.
  WireList<TeamActivityFeedMessageDto> messages{std::in_place};
};

using OnPosted = OnResponse<TeamActivityCustomMessageResponseDto>;

class IOstrelExtendedTeamsApi : public virtual base::Object {
 public:
  virtual void GetTeamMembersFromCuids(const std::vector<int64_t>& coreUserIds,
                                       OnResponse<std::vector<TeamMemberDto>> onResponse, OnError onError) = 0;
  // Takes the chat id of the team, which is not its team id. TeamService passes an offset of -1 to
  // start from the newest message.
  virtual void PollTeamActivityFeed(int64_t chatId, int32_t offset, int32_t limit,
                                    OnResponse<TeamActivityFeedResponseDto> onResponse, OnError onError) = 0;
};

// The JSON-RPC base is inherited privately, so callers reach the typed calls and not the general
// ones beneath them.
class OstrelExtendedTeamsApi : public IOstrelExtendedTeamsApi, private sdk::JsonRpcApiBase {
 public:
  using JsonRpcApiBase::JsonRpcApiBase;

  void GetTeamMembersFromCuids(const std::vector<int64_t>& coreUserIds,
                               OnResponse<std::vector<TeamMemberDto>> onResponse, OnError onError) override;
  void PollTeamActivityFeed(int64_t chatId, int32_t offset, int32_t limit,
                            OnResponse<TeamActivityFeedResponseDto> onResponse, OnError onError) override;
  virtual void PostPlayerPurchasesSeasonPass(OnPosted onResponse, OnError onError);
  virtual void PostQuestCompleted(int64_t questCompletedId, OnPosted onResponse, OnError onError);
  virtual void PostPlayerReachesLevelMessage(int32_t level, OnPosted onResponse, OnError onError);
  virtual void PostStickerCollectionCompleted(OnPosted onResponse, OnError onError);
  virtual void PostEpisodeRaceCompleted(int64_t episodeRaceId, OnPosted onResponse, OnError onError);
  virtual void PostEpisodeChaseCompleted(int32_t episodeChaseRank, OnPosted onResponse, OnError onError);
  virtual void PostPostcardCompleted(int64_t postcardCompletedId, OnPosted onResponse, OnError onError);
  virtual void PostPlayerReachesEndOfContent(OnPosted onResponse, OnError onError);
  virtual void PostDiggingCompleted(OnPosted onResponse, OnError onError);
  virtual void PostDiggingHardCompleted(OnPosted onResponse, OnError onError);
  virtual void PostCardBackUnlocked(int64_t cardBackId, OnPosted onResponse, OnError onError);
  virtual void PostDiceRollCompleted(OnPosted onResponse, OnError onError);
  virtual void PostGlobeTrottingCompleted(OnPosted onResponse, OnError onError);
  virtual void PostGlobeTrottingHardCompleted(OnPosted onResponse, OnError onError);
  virtual void PostStickerCollectionSetCompleted(const StickerCollectionSetCompletedPostDto& request,
                                                 OnPosted onResponse, OnError onError);
  virtual void PostTeamEventMilestoneNews(int64_t teamEventId, int64_t teamEventMilestoneId, OnPosted onResponse,
                                          OnError onError);
};

}  // namespace teams
