#include "features/treat_trail/treat_trail_data.h"

#include "base/believable.h"
#include "base/type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace treat_trail {
namespace {

using player_data::TreatTrailUserDataDto;

std::optional<TreatTrailUserDataDto> ToDto(const TreatTrailUserData& data) {
  if (data.startTimestampSeconds == 0) return {};
  TreatTrailUserDataDto section{.startTimestampSeconds = data.startTimestampSeconds,
                                .tokensCollected = data.tokensCollected,
                                .milestonesClaimed = data.milestonesClaimed,
                                .featureCompleted = data.featureCompleted,
                                .lastLoginDayIndex = data.lastLoginDayIndex,
                                .totalLoginDays = data.totalLoginDays,
                                .lastKnownLevelOrdinal = data.lastKnownLevelOrdinal};
  for (const TreatTrailDayData& day : data.dayData) {
    player_data::TreatTrailDayDataDto sent{.unlockedTimestampSeconds = day.unlockedTimestampSeconds};
    for (const TreatTrailStepData& step : day.steps) {
      sent.steps->push_back({step.cumulativeProgress, step.isClaimed, step.isCompleted});
    }
    section.dayData->push_back(std::move(sent));
  }
  return section;
}

template <class T>
std::vector<T> OrNone(const player_data::WireList<T>& list) {
  return list.value_or(std::vector<T>());
}

TreatTrailUserData FromDto(const TreatTrailUserDataDto& section, TreatTrailUserData local) {
  TreatTrailUserData data{.startTimestampSeconds = section.startTimestampSeconds,
                          .tokensCollected = section.tokensCollected,
                          .milestonesClaimed = OrNone(section.milestonesClaimed),
                          .featureCompleted = section.featureCompleted,
                          .lastLoginDayIndex = section.lastLoginDayIndex,
                          .totalLoginDays = section.totalLoginDays,
                          .lastKnownLevelOrdinal = section.lastKnownLevelOrdinal,
                          .hasPendingEndRewards = local.hasPendingEndRewards};
  for (const auto& sent : OrNone(section.dayData)) {
    TreatTrailDayData day{.unlockedTimestampSeconds = sent.unlockedTimestampSeconds};
    for (const auto& step : OrNone(sent.steps)) {
      day.steps.push_back({step.cumulativeProgress, step.isClaimed, step.isCompleted});
    }
    data.dayData.push_back(std::move(day));
  }
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::treatTrailUserDataDto, &ToDto, &FromDto);

}  // namespace

DESCRIBE(TreatTrailStepData) {
  type.FIELD(cumulativeProgress).FIELD(isClaimed).FIELD(isCompleted);
}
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
