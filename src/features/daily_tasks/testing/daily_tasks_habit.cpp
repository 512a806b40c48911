/*
 * Lets the simulated player of the tests handle daily tasks: at home it may open them if any is
 * unclaimed, and it answers their popups.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/daily_tasks/daily_tasks_service.h"

namespace daily_tasks {
namespace {

using app::RegularPlayer;

void LookAtTheTasks(RegularPlayer& player) {
  if (Services::DailyTasks().UnclaimedTaskCount() == 0) return;
  player.PerhapsTap("DailyTasksWidget/Dish", "claims daily tasks");
}

bool AnswerThePopups(RegularPlayer& player) {
  // The first button found ends the search, so the claim button waits while the transition popup
  // is open.
  return player.TapIfThere("DailyTasksTransitionPopup/DoneButton") || player.TapIfThere("TaskCard/ClaimButton");
}

const app::Habit habit("daily_tasks", {.answer = AnswerThePopups, .atHome = LookAtTheTasks});

}  // namespace
}  // namespace daily_tasks
