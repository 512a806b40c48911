#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/picnic/testing/picnic_service.h"

namespace picnic {
namespace {

using app::RegularPlayer;

void LookIntoTheBasket(RegularPlayer& player) {
  if (Services::Picnic().ClaimableMilestones().empty() || !player.CanTap("PicnicButton/Dish")) return;
  if (player.FeelsLike("looks into the basket", 1)) player.Tap("PicnicButton/Dish");
}

bool AnswerThePopups(RegularPlayer& player) {
  return player.TapIfThere("PicnicPopup/ClaimButton") || player.TapIfThere("PicnicFarewellPopup/DoneButton");
}

const app::Habit habit("picnic", {.answer = AnswerThePopups, .atHome = LookIntoTheBasket});

}  // namespace
}  // namespace picnic
