/*
 * Checks that a timed offer stays away during the visit home in which a new jigsaw puzzle is
 * claimed, and pops up on the next visit.
 */
#include "engine/testing/finger.h"
#include "features/jigsaw/testing/puzzler.h"
#include "features/offers/testing/offer_shopper.h"
#include "features/offers/timed_offer_popup.h"
#include "liveops/activity_service.h"

namespace whole_game {
namespace {

using OneRequestAVisit = offers::OfferVisit<jigsaw::Puzzler<app::Story>>;

TEST_F(OneRequestAVisit, AnOfferWaitsForTheVisitAfterANewPuzzle) {
  StartAtHome(60, {.features = {"jigsaw", "offers"}, .activities = {"ZuradiZorod"}, .date = offers::Day(1)});
  shop::WaitForTheStore();
  PassTimeUntil(offers::Day(4));
  Services::Activities().Fetch(true);
  Run(1);
  offers::ComeHomeAgain();
  Tap("JigsawGift/ClaimButton");
  WaitToSee("Tap to collect");
  engine::Finger::Tap(engine::Vec2(20));
  Tap("JigsawPuzzle/CloseButton");
  Run(2);
  // The puzzle is closed and two seconds have passed, so an offer that had only waited behind it
  // would have had time to show.
  EXPECT_FALSE(SeesPopup<offers::TimedOfferPopup>());
  offers::CloseTheOffers();
  offers::ComeHomeAgain();
  WaitForPopup<offers::TimedOfferPopup>();
}

}  // namespace
}  // namespace whole_game
