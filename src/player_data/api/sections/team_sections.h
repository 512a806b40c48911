/*
 * Keeps the player's share in team events, friend stages and team feeds as plain data. Progress
 * tied to one guild carries its guildId, while the times of coin requests sit in a record without
 * one. Lists start present but empty and can still be absent after reading.
 */
#pragma once
// The server record's sections for teams and friends.

#include "player_data/api/wire.h"

namespace player_data {

struct BubbleGumPlayerDataDto {
  static void Describe(base::Describing<BubbleGumPlayerDataDto>& type);

  int64_t coreUserId = 0;
  int64_t eventId = 0;
  int64_t guildId = 0;
  int32_t score = 0;
  // Milliseconds, so divide by 1,000 before comparing with a time in seconds.
  int64_t lastActive = 0;  // Unix milliseconds
  WireList<int32_t> claimedMilestones{std::in_place};
  WireList<int64_t> finishRewardsClaimedEventIds{std::in_place};
};

struct FriendOMeterSingleStageDataDto {
  static void Describe(base::Describing<FriendOMeterSingleStageDataDto>& type);

  bool claimedStage = false;
  // Uses the shared reward record, whose item type is a number, and not RewardDto, which names its
  // type in text.
  WireList<SingleRewardDto> rewardsStage{std::in_place};
};

struct FriendOMeterStageDataDto {
  static void Describe(base::Describing<FriendOMeterStageDataDto>& type);

  int32_t id = 0;
  bool isEventCompletedShown = false;
  WireList<FriendOMeterSingleStageDataDto> stagesData{std::in_place};
};

struct TeamGlobalUserDataDto {
  static void Describe(base::Describing<TeamGlobalUserDataDto>& type);

  // The server's and the client's time are kept side by side. The two clocks can differ, so
  // compare each only with times from the same clock.
  int64_t lastCoinRequestServerDateTime = 0;  // Unix milliseconds
  int64_t lastCoinRequestClientDateTime = 0;  // Unix milliseconds
};

struct TeamLocalUserDataDto {
  static void Describe(base::Describing<TeamLocalUserDataDto>& type);

  int64_t guildId = 0;
  WireList<int64_t> claimedActivities{std::in_place};
  int64_t teamFeedLastSeenActivityId = 0;
};

}  // namespace player_data
