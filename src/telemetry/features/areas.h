/*
 * Declares the area events and the snapshot that three of them take; call TrackAreaTasksViewed
 * before TrackAreaTaskCompleted, which relies on the list saved there.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "telemetry/tracking_service.h"

namespace telemetry {

// How far the player is with an area.
struct AreaStanding {
  std::string areaName;
  int32_t tasksCompleted = 0;
  int32_t totalTasks = 0;
  // Sent beside the energy cost when a task completes; 64 bits wide, unlike the counts.
  int64_t energyBalance = 0;
  int32_t levelOrdinal = 0;
};

void TrackAreaViewed(ITrackingService& tracking, const AreaStanding& area, std::string_view visibleTasks,
                     std::string_view lockedStatus);
// Besides sending its event, stores the visible tasks for later completion events.
void TrackAreaTasksViewed(ITrackingService& tracking, const AreaStanding& area, std::string_view visibleTasks);
// Quotes the tasks that were last viewed.
void TrackAreaTaskCompleted(ITrackingService& tracking, const AreaStanding& area, std::string_view taskId,
                            int32_t energyCost);
void TrackAreaCompleted(ITrackingService& tracking, std::string_view areaName, std::string_view nextAreaName,
                        int32_t levelOrdinal, std::string_view rewardNames, std::string_view rewardAmounts);

}  // namespace telemetry
