/*
 * Teaches the simulated player to deal with the chase: its popups are answered when they show, and
 * at home its button is tapped now and then.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/chase/chase.h"
#include "features/chase/chase_popups.h"

namespace chase {
namespace {

using app::RegularPlayer;

void LookAtTheBalloons(RegularPlayer& player) {
  const int onceIn = Services::EpisodeChase().HasJoinedChase() ? 4 : 2;
  player.PerhapsTap("EpisodeChaseButton/Dish", "looks at the balloons", onceIn);
}

bool LiftOff(RegularPlayer& player) {
  // Joining comes first. The result tells whether something was tapped, and is false when neither
  // popup is there.
  if (player.SeesPopup<EpisodeChaseStartPopup>())
    return player.TapAndNote("EpisodeChaseStartPopup/StartButton", "joins a chase");
  return player.SeesPopup<EpisodeChasePopup>() && player.TapIfThere("EpisodeChasePopup/CloseButton");
}

const app::Habit habit("chase", {.answer = LiftOff, .atHome = LookAtTheBalloons});

}  // namespace
}  // namespace chase
