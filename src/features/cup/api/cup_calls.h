/*
 * Holds the messages that go to the server and come back, and an interface with a method for each
 * remote call. A method takes a request and two callbacks, one for the answer and one for an
 * error, which CupApi turns into a task. Parts of an answer may be absent, so the code that makes
 * stages and participants of them checks first. The dates of stages and tournaments are Unix
 * milliseconds, while the server's clock comes in seconds.
 */
#pragma once
// The calls of the cup, a tournament in stages.

#include "player_data/api/calls.h"

namespace cup {

using player_data::OnError;
using player_data::OnResponse;
using player_data::TextMap;
using player_data::WireList;

// Below zero are the errors, but the sign alone doesn't decide: CupApi reads a stage from 0, 1, 2,
// 3 and 5, throws on 6, and takes -5 and -8 as states of the player. The numbers come over the
// wire, so they must not be changed, and 4 has no name.
ENUM(OstrelTournamentApiResultCode, OK = 0, SCORER_ALREADY_ASSIGNED = 1, STAGE_WITHOUT_TRANSITIONS = 2,
     NO_TRANSITION_APPLIED = 3, TOURNAMENT_NOT_UPDATED = 5, TOURNAMENT_ALREADY_STARTED = 6,
     ERROR_TOURNAMENT_NOT_FOUND = -1, ERROR_TOURNAMENT_CLOSED = -2, ERROR_STAGE_NOT_FOUND = -3, ERROR_STAGE_CLOSED = -4,
     ERROR_ENTRY_POINT_STAGE_NOT_FOUND = -5, ERROR_COMPETITION_GROUP_ASSIGN_FAILED = -6,
     ERROR_COMPETITION_GROUP_NOT_FOUND = -7, ERROR_SCORER_NOT_IN_TOURNAMENT = -8,
     ERROR_SCORER_NOT_IN_COMPETITION_GROUP = -9, ERROR_POST_SCORE_FAILED = -10, ERROR_INVALID_PARAMETERS = -11,
     ERROR_STAGE_NOT_STARTED_YET = -12);

// CupApi fills these by position, so the order of the two fields matters.
struct TournamentGetOrAssignRequestDto {
  static void Describe(base::Describing<TournamentGetOrAssignRequestDto>& type);

  base::OptionalText tournamentId{};
  base::OptionalText tournamentPluginId{};
};

// Has the same fields as the request above, but its call leaves the player where they are.
struct TournamentGetRequestDto {
  static void Describe(base::Describing<TournamentGetRequestDto>& type);

  base::OptionalText tournamentId{};
  base::OptionalText tournamentPluginId{};
};

// Filled by position in CupApi::PostScore; a new field in the middle would shift the values after
// it.
struct TournamentPostScoreRequestDto {
  static void Describe(base::Describing<TournamentPostScoreRequestDto>& type);

  base::OptionalText tournamentId{};
  base::OptionalText tournamentPluginId{};
  // The id of the user, the same number that leaderboards list as scorerId.
  int64_t scorerId = 0;
  int32_t stageId = 0;
  base::OptionalText stageName{};
  int32_t score = 0;
  // A SHA-256 over the session key, cup id, user id, stage id, stage name and score, in that
  // order.
  base::OptionalText checksum{};
};

struct FinalStageLeaderboardRequestDto {
  static void Describe(base::Describing<FinalStageLeaderboardRequestDto>& type);

  base::OptionalText tournamentId{};
};

struct ApiResultDto {
  static void Describe(base::Describing<ApiResultDto>& type);

  // A plain number on the wire, which CodeOf casts to the enum.
  int32_t resultCode = 0;  // An OstrelTournamentApiResultCode
};

// Both ends count: initial 1 and end 3 cover the ranks 1, 2 and 3.
struct OstrelPositionDto {
  static void Describe(base::Describing<OstrelPositionDto>& type);

  int32_t initial = 0;
  int32_t end = 0;
};

struct OstrelTransitionDto {
  static void Describe(base::Describing<OstrelTransitionDto>& type);

  int64_t id = 0;
  base::OptionalText name{};
  int64_t nextStageId = 0;
  int64_t nextStageStartDate = 0;
  // Without it the transition is dropped when the stage is converted.
  std::optional<OstrelPositionDto> position{};  // The ranks that take it
};

// ToCupStage takes nothing from it.
struct OstrelCompetitionGroupConfigurationDto {
  static void Describe(base::Describing<OstrelCompetitionGroupConfigurationDto>& type);

  base::OptionalText prefix{};
  int32_t size = 0;
  int32_t scorerTypeId = 0;
  int32_t maxLimitCompetitionGroups = 0;
  int32_t assignmentPoolSize = 0;
  int32_t postScoreModeId = 0;
  bool matchmakingEnabled = false;
  bool matchmakingAssignmentEnabled = false;
};

struct OstrelStageDto {
  static void Describe(base::Describing<OstrelStageDto>& type);

  int64_t id = 0;
  int64_t startDate = 0;
  int64_t endDate = 0;
  // Decides more than what is shown: ToCupStage finds the final and the second chances by it.
  base::OptionalText name{};
  std::optional<OstrelCompetitionGroupConfigurationDto> competitionGroupConfiguration{};
  // Starts as an empty list and not as null, but an answer can still leave it null, so readers
  // check.
  WireList<OstrelTransitionDto> transitions{std::in_place};
  // Stages with this flag make up Cup::EntryPointPeriod.
  bool entryPoint = false;
  int32_t weight = 0;
  std::optional<TextMap> metadata{std::in_place};
  bool isFinal = false;
};

struct OstrelTournamentDto {
  static void Describe(base::Describing<OstrelTournamentDto>& type);

  base::OptionalText id{};
  int64_t version = 0;
  int64_t startDate = 0;
  int64_t endDate = 0;
  base::OptionalText name{};
  // Null or empty makes a read fail, since a cup must have at least one stage.
  WireList<OstrelStageDto> stages{std::in_place};
};

struct OstrelRankedScoreDto {
  static void Describe(base::Describing<OstrelRankedScoreDto>& type);

  int64_t scorerId = 0;
  int64_t score = 0;
  int32_t rank = 0;
};

// For the player's own group the id becomes the stage's TrackingId; for the finals' leaderboard
// just the scores are used.
struct OstrelTournamentLeaderboardDto {
  static void Describe(base::Describing<OstrelTournamentLeaderboardDto>& type);

  base::OptionalText id{};
  WireList<OstrelRankedScoreDto> rankedScores{std::in_place};
};

// Which parts must be there depends on the result: OK needs the current stage and the leaderboard,
// while -8 does without them. A read needs the tournament in any case.
struct TournamentDataResponseDto {
  static void Describe(base::Describing<TournamentDataResponseDto>& type);

  std::optional<ApiResultDto> result{};
  std::optional<OstrelTournamentDto> tournament{};
  std::optional<OstrelStageDto> currentStage{};
  std::optional<OstrelTournamentLeaderboardDto> leaderboard{};
  // Seconds, unlike the dates in the messages above.
  int64_t serverTimeSeconds = 0;
};

struct FinalStageLeaderboardResponseDto {
  static void Describe(base::Describing<FinalStageLeaderboardResponseDto>& type);

  std::optional<ApiResultDto> result{};
  std::optional<OstrelTournamentLeaderboardDto> leaderboard{};
};

// CupApi holds the server by this interface, so another implementation can take its place.
class IOstrelRavuriroApi : public virtual base::Object {
 public:
  virtual void GetOrAssign(const TournamentGetOrAssignRequestDto& request,
                           OnResponse<TournamentDataResponseDto> onResponse, OnError onError) = 0;
  virtual void PostScore(const TournamentPostScoreRequestDto& request, OnResponse<TournamentDataResponseDto> onResponse,
                         OnError onError) = 0;
  virtual void GetFinalStageLeaderboard(const FinalStageLeaderboardRequestDto& request,
                                        OnResponse<FinalStageLeaderboardResponseDto> onResponse, OnError onError) = 0;
  virtual void Get(const TournamentGetRequestDto& request, OnResponse<TournamentDataResponseDto> onResponse,
                   OnError onError) = 0;
};

// The base is private, so users of this class see the four calls but not Invoke. The constructors
// come from the base.
class OstrelRavuriroApi : public IOstrelRavuriroApi, private sdk::JsonRpcApiBase {
 public:
  using JsonRpcApiBase::JsonRpcApiBase;

  void GetOrAssign(const TournamentGetOrAssignRequestDto& request, OnResponse<TournamentDataResponseDto> onResponse,
                   OnError onError) override;
  void PostScore(const TournamentPostScoreRequestDto& request, OnResponse<TournamentDataResponseDto> onResponse,
                 OnError onError) override;
  void GetFinalStageLeaderboard(const FinalStageLeaderboardRequestDto& request,
                                OnResponse<FinalStageLeaderboardResponseDto> onResponse, OnError onError) override;
  void Get(const TournamentGetRequestDto& request, OnResponse<TournamentDataResponseDto> onResponse,
           OnError onError) override;
};

}  // namespace cup
