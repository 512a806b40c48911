/*
 * Teaches the simulated player to build: at home they may open the tasks popup, and there they tap
 * the first task that can be paid for, or close it if there is none.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/tasks/tasks_popup.h"

namespace areas {
namespace {

using app::RegularPlayer;

bool BuildWhatCanBePaid(RegularPlayer& player) {
  if (!player.SeesPopup<TasksPopup>()) return false;
  const std::vector<TaskDefinition> ready = Services::AreaProgression().TasksReadyForCompletion();
  if (ready.empty()) return player.TapIfThere("TasksPopup/CloseButton");
  // Nothing goes into the diary unless the tap was made, so its count stays one of real taps.
  if (!player.TapIfThere(ready.front().id + "/Build")) return false;
  ++player.diary["completes a task"];
  return true;
}

// Now and then they save up, so that several tasks follow each other.
void LookAtThePostcard(RegularPlayer& player) {
  const bool canBuild = !Services::AreaProgression().TasksReadyForCompletion().empty();
  if (canBuild && !player.FeelsLike("saves energy", 3)) player.Tap("TasksButton");
}

const app::Habit habit("areas", {.answer = &BuildWhatCanBePaid, .atHome = &LookAtThePostcard});

}  // namespace
}  // namespace areas
