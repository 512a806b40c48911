/*
 * Lets the simulated regular player take part in the event unprompted. At home it may open the
 * board if it has spoons; with the board open it taps one random whole square per call. The static
 * object at the end registers both answers.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/digging/testing/digger.h"

namespace digging {
namespace {

using app::RegularPlayer;

void GoDigging(RegularPlayer& player) {
  if (Services::DiggingEventService().Spoons() == 0) return;
  player.PerhapsTap("DiggingButton/Dish", "digs for sweets", 3);
}

// Blindly, until the spoons are gone.
bool DigOn(RegularPlayer& player) {
  if (player.SeesPopup<DiggingEventStartPopupHard>()) return player.TapIfThere("DiggingStartHard/DoneButton");
  const auto popup = ui::PopupManager::Instance().Find<DiggingEventPopup>();
  // False means that nothing was done, as while the board is blocked.
  if (!popup || popup->Board()->IsUIBlocked()) return false;
  const DiggingEventService& digging = Services::DiggingEventService();
  std::vector<Coordinates> whole = digging.AllCells();
  std::erase_if(whole, [&digging](Coordinates cell) { return digging.IsChocolateCleared(cell); });
  // Leaves when there is nothing to spend or nothing to dig, which also keeps the random choice
  // below from an empty list.
  if (digging.Spoons() == 0 || whole.empty()) return player.TapIfThere("DiggingPopup/CloseButton");
  return player.TapIfThere(NameOfSquare(whole[player.whims.Next(static_cast<int32_t>(whole.size()))]));
}

const app::Habit habit("digging", {.answer = DigOn, .atHome = GoDigging});

}  // namespace
}  // namespace digging
