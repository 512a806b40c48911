/*
 * Puts a story's player at a chosen point of the postcards and reads back what the progress has
 * cost.
 */
#include "features/areas/testing/progress.h"

#include "features/areas/area_events.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/postcard/area_progression_controller.h"
#include "features/areas/postcard/area_view.h"

namespace areas {

void SetProgress(int32_t areaIndex, int32_t tasksDone) {
  Services::AreaProgression().ChangeArea(areaIndex);
  // The service takes the index of the last finished task: 3 tasks done give 2, and none gives -1.
  Services::AreaProgression().ChangeTask(tasksDone - 1);
  AreaProgressionController::AtHome()->Refresh(true);
  Services::EventBus().Publish(AreaCompletedAnimationDoneEvent{});
}

engine::Ref<AreaView> HomePostcard() {
  return AreaProgressionController::AtHome()->CurrentArea();
}

int64_t EnergySpent() {
  const AreaProgressionService& areas = Services::AreaProgression();
  int64_t spent = 0;
  // Finished areas count in full, and the current one only by its completed tasks.
  for (int32_t index = 0; index < areas.AreaIndex(); ++index) spent += areas.GetArea(index).TotalCost();
  for (const std::string& id : areas.GetData().CompletedTasks) spent += areas.GetCost({id}).Amount();
  return spent;
}

}  // namespace areas
