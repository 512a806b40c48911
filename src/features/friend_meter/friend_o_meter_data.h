#pragma once

#include <cstdint>
#include <vector>

#include "contracts/economy/single_reward.h"

namespace friend_meter {

struct FriendOMeterSingleStageData {
  static void Describe(base::Describing<FriendOMeterSingleStageData>& type);

  bool claimedStage = false;
  // Copied when the season starts, so that they can be paid after the settings have moved on.
  std::vector<economy::SingleReward> rewardsStage{};
};

struct FriendOMeterStageData {
  static void Describe(base::Describing<FriendOMeterStageData>& type);

  int32_t id = 0;
  bool isEventCompletedShown = false;
  bool isTrackEndEventSent = false;
  std::vector<FriendOMeterSingleStageData> stagesData{};
};

struct FriendOMeterData {
  static void Describe(base::Describing<FriendOMeterData>& type);

  int32_t eventIdForIntroReminder = 0;
  FriendOMeterStageData stageData{};
  // The last three that were followed by another, as they were. After a wrong date, today's comes back from here.
  std::vector<FriendOMeterStageData> pastSeasons{};
};

}  // namespace friend_meter
