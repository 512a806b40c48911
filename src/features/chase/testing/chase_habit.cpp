#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/chase/chase.h"
#include "features/chase/chase_popups.h"

namespace chase {
namespace {

using app::RegularPlayer;

void LookAtTheBalloons(RegularPlayer& player) {
  const int onceIn = Services::EpisodeChase().HasJoinedChase() ? 4 : 2;
  if (player.CanTap("EpisodeChaseButton/Dish") && player.FeelsLike("looks at the balloons", onceIn)) {
    player.Tap("EpisodeChaseButton/Dish");
  }
}

bool LiftOff(RegularPlayer& player) {
  if (player.SeesPopup<EpisodeChaseStartPopup>()) return player.TapIfThere("EpisodeChaseStartPopup/StartButton");
  return player.SeesPopup<EpisodeChasePopup>() && player.TapIfThere("EpisodeChasePopup/CloseButton");
}

const app::Habit habit("chase", {.answer = LiftOff, .atHome = LookAtTheBalloons});

}  // namespace
}  // namespace chase
