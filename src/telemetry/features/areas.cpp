/*
 * Reports a player's steps through an area as "postcard" generic events, each built by chaining
 * arguments and then sent with Track. Arguments are positional, so their order is part of the
 * event format. Viewing the tasks saves the visible list under a shared key, and a later task
 * completion reads it back.
 */
#include "telemetry/features/areas.h"

#include "telemetry/details.h"
#include "telemetry/generic_tracking.h"

namespace telemetry {
namespace {

constexpr std::string_view visibleTasksKey = "visibleTasksTrackingString";

// Fills the first six arguments that both view events share; a further With continues at the
// seventh.
Generic View(std::string_view trigger, const AreaStanding& area, std::string_view visibleTasks) {
  return Generic("postcard", trigger)
      .With({area.areaName, visibleTasks, area.tasksCompleted, area.totalTasks, area.energyBalance, area.levelOrdinal});
}

}  // namespace

void TrackAreaViewed(ITrackingService& tracking, const AreaStanding& area, std::string_view visibleTasks,
                     std::string_view lockedStatus) {
  View("postcard_viewed", area, visibleTasks).With({lockedStatus}).Track(tracking);
}

void TrackAreaTasksViewed(ITrackingService& tracking, const AreaStanding& area, std::string_view visibleTasks) {
  // TrackAreaTaskCompleted reads this key and takes no list of its own, so the tasks must be
  // viewed before one is completed.
  SaveTrackingData(visibleTasksKey, std::string(visibleTasks));
  View("tasks_viewed", area, visibleTasks).Track(tracking);
}

void TrackAreaTaskCompleted(ITrackingService& tracking, const AreaStanding& area, std::string_view taskId,
                            int32_t energyCost) {
  Generic("postcard", "task_completed")
      .With({area.areaName, taskId, GetSavedTrackingData(visibleTasksKey), area.tasksCompleted, area.totalTasks})
      .With({energyCost, area.energyBalance, area.levelOrdinal})
      .Track(tracking);
}

void TrackAreaCompleted(ITrackingService& tracking, std::string_view areaName, std::string_view nextAreaName,
                        int32_t levelOrdinal, std::string_view rewardNames, std::string_view rewardAmounts) {
  TrackGenericEvent(tracking, "postcard", "postcard_completed",
                    {areaName, nextAreaName, levelOrdinal, rewardNames, rewardAmounts});
}

}  // namespace telemetry
