#pragma once

#include "base/routine.h"
#include "contracts/progression/task_id.h"
#include "engine/core/object.h"

namespace economy {
struct OwedReward;
}
namespace rewards {
struct ShownReward;
}

namespace areas {

class TasksPopup;

// Completes the task at once, and then shows it with the input blocked: the energy flies, the parts appear, a star
// flies to a progress bar. After an area's last task come its rewards, the photograph, the whole picture built again,
// and the next postcard. An error in the show is logged, and gives the player the home screen back.
base::Routine CompleteAndPresentTask(engine::Ref<TasksPopup> popup, progression::TaskId task);

// Grants what an area has left owed.
rewards::ShownReward ShowAreaReward(const economy::OwedReward& owed);

}  // namespace areas
