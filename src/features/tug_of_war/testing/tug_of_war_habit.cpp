#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/tug_of_war/tug_of_war.h"

namespace tug_of_war {
namespace {

using app::RegularPlayer;

void LookAtTheRope(RegularPlayer& player) {
  const int onceIn = Services::TugOfWar().IsBattleOngoing() ? 4 : 1;
  if (player.CanTap("TugOfWarButton/Dish") && player.FeelsLike("looks at the rope", onceIn)) {
    player.Tap("TugOfWarButton/Dish");
  }
}

bool JoinIn(RegularPlayer& player) {
  return player.TapIfThere("TugOfWarInfoPopup/DoneButton") || player.TapIfThere("TugOfWarJoinPopup/JoinButton") ||
         player.TapIfThere("TugOfWarPopup/CloseButton") || player.TapIfThere("TugOfWarFinishedPopup/DoneButton");
}

const app::Habit habit("tug_of_war", {.answer = JoinIn, .atHome = LookAtTheRope});

}  // namespace
}  // namespace tug_of_war
