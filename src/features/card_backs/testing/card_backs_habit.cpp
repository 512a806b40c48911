/*
 * Teaches the simulated regular player to visit new card backs from home and to get past the
 * popups of this feature.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/card_backs/collections/collections_popup.h"
#include "features/card_backs/popups/card_back_reveals.h"

namespace card_backs {
namespace {

using app::RegularPlayer;

void LookAtNewBacks(RegularPlayer& player) {
  if (!Services::CardBacks().Unlocked() || !HasNewCardBacks() || !player.CanTap("CollectionsButton/Dish")) return;
  // Asked only when there is something new and the button can be tapped.
  if (!player.FeelsLike("looks at the card backs", 2)) return;
  player.Tap("CollectionsButton/Dish");
  player.Tap("CardBacksTile");
  player.Tap("CardBackPopup/CloseButton");
}

bool AnswerThePopups(RegularPlayer& player) {
  // The reveal popups come first; with neither of them nor the collections popup in sight the
  // answer is false.
  if (player.SeesPopup<CardBackPartPopup>()) return player.TapIfThere("CardBackPartPopup/BackgroundButton");
  if (player.SeesPopup<CardBackUnlockedPopup>()) return player.TapIfThere("CardBackUnlockedPopup/EquipButton");
  return player.SeesPopup<CollectionsPopup>() && player.TapIfThere("CollectionsPopup/CloseButton");
}

const app::Habit habit("card_backs", {.answer = AnswerThePopups, .atHome = LookAtNewBacks});

}  // namespace
}  // namespace card_backs
