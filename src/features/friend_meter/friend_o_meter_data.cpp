/*
 * Translates the meter's saved data to and from the server's section of the player's data, and
 * describes the fields of the saved structs. Only the current season's stage data goes out. What
 * comes back is merged with the local copy, which supplies whatever the server doesn't hold.
 */
#include "features/friend_meter/friend_o_meter_data.h"

#include <algorithm>

#include "base/type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace friend_meter {
namespace {

using player_data::FriendOMeterSingleStageDataDto;
using player_data::FriendOMeterStageDataDto;

std::optional<FriendOMeterStageDataDto> CreateUserDataDto(const FriendOMeterData& data) {
  return player_data::SameMembers<FriendOMeterStageDataDto>(data.stageData);
}

// The server doesn't know what this device has already reminded of and tracked, nor the seasons before.
FriendOMeterData CreateUserData(const FriendOMeterStageDataDto& section, FriendOMeterData local) {
  // The tracked mark belongs to one season. If the server names another, the mark starts as false,
  // so that season's end can still be tracked.
  const bool isSameSeason = local.stageData.id == section.id;
  // The reminder's id never falls: a section with id 7 leaves a local 9 as it is, and one with id
  // 9 raises a local 7 to 9.
  FriendOMeterData data{.eventIdForIntroReminder = std::max(section.id, local.eventIdForIntroReminder),
                        .stageData = {.id = section.id,
                                      .isEventCompletedShown = section.isEventCompletedShown,
                                      .isTrackEndEventSent = isSameSeason && local.stageData.isTrackEndEventSent},
                        .pastSeasons = local.pastSeasons};
  // Stages carry no number of their own, so the order in which they are sent decides their
  // indexes.
  for (const FriendOMeterSingleStageDataDto& sent : section.stagesData.value()) {
    FriendOMeterSingleStageData& stage = data.stageData.stagesData.emplace_back();
    stage.claimedStage = sent.claimedStage;
    for (const player_data::SingleRewardDto& reward : sent.rewardsStage.value()) {
      stage.rewardsStage.emplace_back(static_cast<economy::RewardType>(reward.rewardTypeItemTypeId), reward.amount);
    }
  }
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::friendOMeterStageDataDto, &CreateUserDataDto,
                                           &CreateUserData);

}  // namespace

DESCRIBE(FriendOMeterSingleStageData) {
  type.FIELD(claimedStage).FIELD(rewardsStage);
}

DESCRIBE(FriendOMeterStageData) {
  type.FIELD(id).FIELD(isEventCompletedShown).FIELD(isTrackEndEventSent).FIELD(stagesData);
}

DESCRIBE(FriendOMeterData) {
  type.FIELD(eventIdForIntroReminder).FIELD(stageData).FIELD(pastSeasons);
}

}  // namespace friend_meter
