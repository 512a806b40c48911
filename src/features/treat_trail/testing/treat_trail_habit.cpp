/*
 * Teaches the automated regular player to use the trail. At home it may tap the trail's button if
 * there are steps to claim. While the popup is open it claims on the shown day first, then turns
 * to a day that has something to claim, and closes the popup when nothing is left.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/treat_trail/treat_trail_popup.h"

namespace treat_trail {
namespace {

using app::RegularPlayer;

void LookAtTheTrail(RegularPlayer& player) {
  if (Services::TreatTrail().UnclaimedStepCount() == 0) return;
  player.PerhapsTap("TreatTrailWidget/Dish", "claims steps of the treat trail");
}

bool ClaimWhatIsDone(RegularPlayer& player) {
  const auto popup = ui::PopupManager::Instance().Find<TreatTrailPopup>();
  if (!popup) return false;
  if (popup->FindFirstClaimableView()) return player.TapIfThere("StepsContainer/ClaimButton");
  // Days count from 0 but the tabs are named from 1, so day 0 is found as "Day1", the name the
  // popup gives it.
  for (int32_t day = 0; day < Services::TreatTrail().DayCount(); ++day) {
    if (Services::TreatTrail().HasAnyClaimableStep(day)) return player.TapIfThere("Day" + std::to_string(day + 1));
  }
  return player.TapIfThere("TreatTrailPopup/CloseButton");
}

const app::Habit habit("treat_trail", {.answer = ClaimWhatIsDone, .atHome = LookAtTheTrail});

}  // namespace
}  // namespace treat_trail
