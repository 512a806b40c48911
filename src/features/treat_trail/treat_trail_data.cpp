/*
 * Describes the trail's saved records field by field and ties them to their section of the player
 * data on the server. ToDto prepares what goes into that section.
 */
#include "features/treat_trail/treat_trail_data.h"

#include "base/believable.h"
#include "base/type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace treat_trail {
namespace {

using player_data::TreatTrailUserDataDto;

std::optional<TreatTrailUserDataDto> ToDto(const TreatTrailUserData& data) {
  // A start of 0 means that the trail hasn't begun, so there is nothing to send.
  if (data.startTimestampSeconds == 0) return {};
  return player_data::SameMembers<TreatTrailUserDataDto>(data);
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::treatTrailUserDataDto, &ToDto);

}  // namespace

DESCRIBE(TreatTrailStepData) {
  type.FIELD(cumulativeProgress).FIELD(isClaimed).FIELD(isCompleted);
}
// The upper end is the same value at which the service's SetProgress caps the progress.
LIMITS(TreatTrailStepData, {"cumulativeProgress", 0, INT32_MAX});

DESCRIBE(TreatTrailDayData) {
  type.FIELD(steps).FIELD(unlockedTimestampSeconds);
}

DESCRIBE(TreatTrailUserData) {
  type.FIELD(startTimestampSeconds).FIELD(dayData).FIELD(tokensCollected).FIELD(milestonesClaimed);
  type.FIELD(featureCompleted).FIELD(lastLoginDayIndex).FIELD(totalLoginDays).FIELD(lastKnownLevelOrdinal);
  type.FIELD(hasPendingEndRewards);
}

}  // namespace treat_trail
