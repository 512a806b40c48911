/*
 * Lets the simulated player open the picnic when a prize is waiting, and answer its popups.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/picnic/testing/picnic_service.h"

namespace picnic {
namespace {

using app::RegularPlayer;

void LookIntoTheBasket(RegularPlayer& player) {
  if (Services::Picnic().ClaimableMilestones().empty()) return;
  player.PerhapsTap("PicnicButton/Dish", "looks into the basket");
}

bool AnswerThePopups(RegularPlayer& player) {
  // Makes one tap a call at most: the farewell is tried only if there was no claim button to tap.
  return player.TapIfThere("PicnicPopup/ClaimButton") || player.TapIfThere("PicnicFarewellPopup/DoneButton");
}

const app::Habit habit("picnic", {.answer = AnswerThePopups, .atHome = LookIntoTheBasket});

}  // namespace
}  // namespace picnic
