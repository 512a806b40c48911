#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "sdk/sheet_door.h"

namespace ads {
namespace {

using app::RegularPlayer;

bool PerhapsWatch(RegularPlayer& player, std::string_view button, int onceIn) {
  if (!player.PerhapsTap(button, "watches an ad", onceIn)) return false;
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
  player.AwaitOnScreen("for the win popup", [] { return RegularPlayer::CanTap("CollectButton"); });
  PerhapsWatch(player, "MoreCoinsAd", 5);
}

const app::Habit habit("ads", {.answer = EarnAFreeEntry, .atHome = HurryTheChest, .inTheWinPopup = AskForMoreCoins});

}  // namespace
}  // namespace ads
