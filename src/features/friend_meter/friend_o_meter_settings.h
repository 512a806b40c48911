#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/time.h"
#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"

namespace friend_meter {

struct FriendOMeterStage {
  static void Describe(base::Describing<FriendOMeterStage>& type);

  // The invites that it needs.
  int64_t value = 0;
  std::vector<economy::SingleReward> rewards;
};

struct NativeInviteData {
  static void Describe(base::Describing<NativeInviteData>& type);

  std::string id;
  std::string title;
  std::string subject;
  std::string message;
  std::string link;
};

// The meter of invited friends.
struct FriendOMeterSettings : virtual base::Object {
  static void Describe(base::Describing<FriendOMeterSettings>& type);

  const NativeInviteData& Get(bool isQuillantBuild = false) const {
    return isQuillantBuild ? quillantData : defaultData;
  }
  // 1970 when its text is no number.
  base::DateTime EndTime() const;
  int32_t NumberOfStages() const { return static_cast<int32_t>(stages.size()); }
  // Nothing outside the list.
  std::optional<FriendOMeterStage> GetStage(int32_t stageIndex) const;
  std::optional<int64_t> GetStageValue(int32_t stageIndex) const;
  std::vector<economy::SingleReward> GetStageRewards(int32_t stageIndex) const;

  bool featureEnabled = true;
  int32_t unlockLevel = 30;
  // Of the meter's run.
  int32_t id = 0;
  std::string unixEndTimeSeconds;
  std::vector<FriendOMeterStage> stages;
  int64_t numberOfInvites = 1000000;
  NativeInviteData defaultData;
  // For the build of the other store.
  NativeInviteData quillantData;
  // The least time between two requests for its configuration.
  int64_t configUpdateTimeInSeconds = 3600;
  bool EnableFriendOMeterFinishFlow = true;
};

}  // namespace friend_meter

SETTINGS_GETTER(FriendOMeterSettings, friend_meter::FriendOMeterSettings)
