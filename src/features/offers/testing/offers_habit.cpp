/*
 * Teaches the simulated regular player to close offers unbought and to take a free step of the
 * cascading offer when at home.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/offers/cascading/cascading_offer.h"
#include "features/offers/testing/offer_shopper.h"
#include "features/offers/timed_offer_popup.h"

namespace offers {
namespace {

using app::RegularPlayer;

// They live on what the game pays, so they buy nothing.
bool SayNoThanks(RegularPlayer& player) {
  // A TimedOfferPopup is a kit::Popup too, so it is asked for first. Of the others, just the hard
  // level popup is closed here.
  if (player.SeesPopup<TimedOfferPopup>()) return player.TapIfThere("CloseButton");
  return player.SeesPopup<kit::Popup>() && player.TapIfThere("HardLevelPopup/CloseButton");
}

void TakeTheFreeStep(RegularPlayer& player) {
  const auto offer = CascadingOfferModel::Current();
  if (!offer || !offer->CurrentStep() || !offer->CurrentStep()->IsFree()) return;
  if (!Services::Shop().IsShopAvailable() || !SeesButtonOf("Cascading")) return;
  // Asked last, so the player's mood is consulted only when the free step can really be taken.
  if (!player.FeelsLike("takes the offer's free step", 2)) return;
  OpenOffer("Cascading");
  player.Tap("ActiveButton");
  shop::CollectThePurchase();
}

const app::Habit habit("offers", {.answer = SayNoThanks, .atHome = TakeTheFreeStep});

}  // namespace
}  // namespace offers
