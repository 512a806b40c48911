#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "sdk/sheet_door.h"
#include "ui/popups/granted_rewards_popup.h"

namespace promotions {
namespace {

bool TakeTheGift(app::RegularPlayer& player) {
  if (player.SeesPopup<ui::GenericGrantedRewardsPopupController>()) return player.TapIfThere("AcknowledgeButton");
  return sdk::Sheets().FrontSheet() && player.TapAndNote("Sheet/TakeTheGift", "takes the promotion's gift");
}

const app::Habit habit("promotions", {.answer = TakeTheGift});

}  // namespace
}  // namespace promotions
