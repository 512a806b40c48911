/*
 * Gets the regular player through the troll's popup by trying its buttons in turn and stopping at
 * the first that answers, and reports him gripped while a hunt is running.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/troll_hunt/troll_service.h"

namespace troll_hunt {
namespace {

bool AnswerTheTroll(app::RegularPlayer& player) {
  return player.TapAndNote("TrollPopup/Found", "hunts the troll") ||
         player.TapAndNote("TrollPopup/CollectButton", "catches the troll") ||
         player.TapIfThere("TrollPopup/DoneButton");
}

bool IsOnHisHeels() {
  return Services::CatchTheTroll().IsHunting();
}

const app::Habit habit("troll_hunt", {.answer = AnswerTheTroll, .isGripped = IsOnHisHeels});

}  // namespace
}  // namespace troll_hunt
