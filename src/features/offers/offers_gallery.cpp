/*
 * Brings the game to the screens of the various offers, one gallery entry for each state. Most
 * entries arrive at level 45 on a day when the offer is sold, open it from its button and may go
 * on to tap or buy.
 */
#include "engine/testing/gallery.h"
#include "features/offers/testing/offer_shopper.h"

namespace offers {
namespace {

class Browser : public OfferVisit<app::ScriptedPlayer> {
 public:
  void LookAt(const std::string& offer, int32_t day, std::vector<std::string> activities = {}) {
    ArriveAtHome(45, day, std::move(activities));
    OpenOffer(offer);
  }
};

GALLERY(Browser, offer_buttons) {
  ArriveAtHome(60, 6, {"CascadingOffer"});
}

GALLERY(Browser, offer_conversion) {
  LookAt("Conversion", 1);
}

GALLERY(Browser, offer_blue_parcel_info) {
  LookAt("BlueParcel", 1);
  Tap("InfoButton");
}

GALLERY(Browser, offer_plum_parcel) {
  LookAt("PlumParcel", 7);
}

GALLERY(Browser, offer_berry_parcel) {
  LookAt("BerryParcel", 14);
}

// Taps the free item before anything is bought, unlike the next entry, which pays first.
GALLERY(Browser, offer_treat_tray_hint) {
  LookAt("TreatTray", 3);
  Tap("FreeItem");
}

GALLERY(Browser, offer_treat_tray_bought) {
  LookAt("TreatTray", 3);
  Tap("PriceButton");
  shop::PayAndCollect();
}

GALLERY(Browser, offer_bakers_dozen) {
  LookAt("BakersDozen", 12);
}

// Opens the offer again after the purchase, to show it with one pack sold.
GALLERY(Browser, offer_bazaar) {
  LookAt("Bazaar", 5);
  Tap("Pack1/PriceButton");
  shop::PayAndCollect();
  OpenOffer("Bazaar");
}

GALLERY(Browser, offer_basket) {
  LookAt("Basket", 8);
}

GALLERY(Browser, offer_sundaes) {
  LookAt("Sundaes", 10);
}

GALLERY(Browser, offer_air_mail) {
  ArriveAtHome(46, 1);
  OpenOffer("AirMail");
}

GALLERY(Browser, offer_balloon_post) {
  LookAt("BalloonPost", 12, {"CalendarOffer"});
}

// The first step is collected without paying, the second goes through the store.
GALLERY(Browser, offer_cascading) {
  LookAt("Cascading", 5, {"CascadingOffer"});
  Tap("ActiveButton");
  shop::CollectThePurchase();
  Tap("ActiveButton");
  shop::PayAndCollect();
}

// This offer has no home button, so it is reached through Play on a hard level.
GALLERY(Browser, offer_hard_level) {
  ArriveAtHome(25, 1);
  Tap("Play/PlayButton");
  Await("the offer", [] { return CanTap("HardLevelPopup/PriceButton"); });
}

}  // namespace
}  // namespace offers
