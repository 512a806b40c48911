#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/tug_of_war/tug_of_war_popups.h"

namespace tug_of_war {
namespace {

using app::RegularPlayer;

void LookAtTheRope(RegularPlayer& player) {
  const int onceIn = Services::TugOfWar().IsBattleOngoing() ? 4 : 1;
  player.PerhapsTap("TugOfWarButton/Dish", "looks at the rope", onceIn);
}

bool JoinIn(RegularPlayer& player) {
  if (player.SeesPopup<TugOfWarInfoPopup>()) return player.TapIfThere("TugOfWarInfoPopup/DoneButton");
  if (player.SeesPopup<TugOfWarJoinPopup>()) return player.TapIfThere("TugOfWarJoinPopup/JoinButton");
  if (player.SeesPopup<TugOfWarPopup>()) return player.TapIfThere("TugOfWarPopup/CloseButton");
  return player.SeesPopup<TugOfWarFinishedPopup>() && player.TapIfThere("TugOfWarFinishedPopup/DoneButton");
}

const app::Habit habit("tug_of_war", {.answer = JoinIn, .atHome = LookAtTheRope});

}  // namespace
}  // namespace tug_of_war
