/*
 * Makes the test player watch ads in three situations: for a free entry, for a chest at home and
 * for more coins in the win popup. All three go through PerhapsWatch, which taps the button and
 * waits until no sheet is in front.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "sdk/sheet_door.h"

namespace ads {
namespace {

using app::RegularPlayer;

bool PerhapsWatch(RegularPlayer& player, std::string_view button, int onceIn) {
  if (!player.PerhapsTap(button, "watches an ad", onceIn)) return false;
  // Gives the ad time to come up; otherwise the wait below could find no sheet yet and end at
  // once.
  player.Run(1);
  player.Await("the ad to end", [] { return !sdk::Sheets().FrontSheet(); });
  player.Run(1);
  return true;
}

bool EarnAFreeEntry(RegularPlayer& player) {
  return PerhapsWatch(player, "FreeEntryAd", 1);
}

void HurryTheChest(RegularPlayer& player) {
  PerhapsWatch(player, "ChestAd", 10);
}

void AskForMoreCoins(RegularPlayer& player) {
  constexpr char button[] = "MoreCoinsAd";
  // The chance is drawn here, before the wait for the button, so PerhapsWatch is then called with
  // 1.
  if (player.whims.Next(5) != 0) return;
  player.RunUntil([&button] { return RegularPlayer::CanTap(button); }, 4);
  player.Run(0.5f);
  PerhapsWatch(player, button, 1);
}

const app::Habit habit("ads", {.answer = EarnAFreeEntry, .atHome = HurryTheChest, .inTheWinPopup = AskForMoreCoins});

}  // namespace
}  // namespace ads
