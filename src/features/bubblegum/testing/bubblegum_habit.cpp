/*
 * Gives the simulated regular player two reactions to the event: a possible tap on its button at
 * home while a reached milestone is unclaimed, and a claim in its popups. The constant at the end
 * registers both.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/bubblegum/bubblegum_popups.h"
#include "features/bubblegum/bubblegum_service.h"

namespace bubblegum {
namespace {

using app::RegularPlayer;

void LookAtTheMachine(RegularPlayer& player) {
  const BubblegumEventService& event = Services::BubblegumEvent();
  if (!event.PlayerHasProgress() || event.ReachedMilestonesClaimed()) return;
  player.PerhapsTap("BubblegumButton/Dish", "looks at the gum machine");
}

bool TakeTheChests(RegularPlayer& player) {
  if (!player.SeesPopup<BubblegumScreen>() || !Services::BubblegumEvent().PlayerHasProgress()) return false;
  // The second tap is tried only if the first found no button, so one call claims at most once.
  return player.TapIfThere("BubblegumEventPopup/ClaimButton") || player.TapIfThere("BubblegumEventWinPopup/ClaimAll");
}

const app::Habit habit("bubblegum", {.answer = TakeTheChests, .atHome = LookAtTheMachine});

}  // namespace
}  // namespace bubblegum
