/*
 * Gives the simulated regular player a way to cope with this feature. AnswerThePopups presses the
 * button that moves a showing popup on, LookAtTheTable now and then taps the dish at home, and the
 * Habit at the end hands both over.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/end_of_content/screens/end_of_content_popups.h"

namespace end_of_content {
namespace {

using app::RegularPlayer;

void LookAtTheTable(RegularPlayer& player) {
  player.PerhapsTap("EndOfContentButton/Dish", "looks at the crowns' table", 6);
}

// True only when a button was really tapped.
bool AnswerThePopups(RegularPlayer& player) {
  if (player.SeesPopup<EndOfContentLevelsCompletedPopupController>()) return player.TapIfThere("ContinueButton");
  if (player.SeesPopup<EndOfContentStartPopupController>()) return player.TapIfThere("Panel/PlayButton");
  if (player.SeesPopup<EndOfContentRewardsPopupController>()) return player.TapIfThere("ClaimButton");
  return player.SeesPopup<EndOfContentLeaderboardPopupController>() && player.TapIfThere("Panel/CloseButton");
}

const app::Habit habit("end_of_content", {.answer = AnswerThePopups, .atHome = LookAtTheTable});

}  // namespace
}  // namespace end_of_content
