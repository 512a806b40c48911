/*
 * Describes the fields of the meter's settings and answers questions about a stage by its index.
 * GetStageValue and GetStageRewards both go through GetStage, so its range check covers them too.
 */
#include "features/friend_meter/friend_o_meter_settings.h"

#include "base/type.h"

namespace friend_meter {

SETTINGS_SECTION(FriendOMeterSettings);

DESCRIBE(FriendOMeterStage) {
  type.FIELD(value).FIELD(rewards);
}

DESCRIBE(NativeInviteData) {
  type.FIELD(id).FIELD(title).FIELD(subject).FIELD(message).FIELD(link);
}

DESCRIBE(FriendOMeterSettings) {
  type.FIELD(featureEnabled).FIELD(unlockLevel).FIELD(id).FIELD(unixEndTimeSeconds).FIELD(stages);
  type.FIELD(numberOfInvites).FIELD(defaultData).FIELD(quillantData).FIELD(configUpdateTimeInSeconds);
  type.FIELD(EnableFriendOMeterFinishFlow);
}

// A text that can't be parsed becomes a time long past, so the service takes the season as ended.
base::DateTime FriendOMeterSettings::EndTime() const {
  return base::UnixTimestamp::TryParse(unixEndTimeSeconds).value_or(base::UnixTimestamp{}).ToDateTime();
}

std::optional<FriendOMeterStage> FriendOMeterSettings::GetStage(int32_t stageIndex) const {
  if (stageIndex < 0 || stageIndex >= NumberOfStages()) return std::nullopt;
  return stages[stageIndex];
}

std::optional<int64_t> FriendOMeterSettings::GetStageValue(int32_t stageIndex) const {
  const auto stage = GetStage(stageIndex);
  return stage ? std::optional(stage->value) : std::nullopt;
}

// An index outside the list falls back to an empty stage, and so gives an empty list of rewards.
std::vector<economy::SingleReward> FriendOMeterSettings::GetStageRewards(int32_t stageIndex) const {
  return GetStage(stageIndex).value_or(FriendOMeterStage{}).rewards;
}

}  // namespace friend_meter
