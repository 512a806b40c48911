/*
 * Plays the offer through window, rest and purchase in a running app, judging by whether its
 * button is seen.
 */
#include "features/offers/conversion/conversion_offer_service.h"
#include "features/offers/testing/offer_shopper.h"

namespace offers {
namespace {

using base::TimeSpan;
using ConversionOffer = OfferVisit<app::Story>;

TEST_F(ConversionOffer, StandsADayRestsThreeAndAMonthAfterAPurchase) {
  ArriveAtHome(18, 1);
  const auto isThereAfter = [this](double hours) {
    PassTime(TimeSpan::FromHours(hours));
    Run(0.3f);
    return SeesButtonOf("Conversion");
  };
  // The hours add up: 23.9 is inside the window, 24.1 past it, 95.9 still short of the 96 where
  // the rest ends, and 105.9 beyond.
  EXPECT_TRUE(isThereAfter(23.9));
  EXPECT_FALSE(isThereAfter(0.2));
  EXPECT_FALSE(isThereAfter(71.8));
  EXPECT_TRUE(isThereAfter(10));
  // The window began when the button asked after the jump, not at hour 96, which would leave only
  // 14.
  EXPECT_EQ(Services::ConversionOfferService().GetRemainingTime().Hours(), 23);

  ComeHomeAgain();
  Tap("ConversionPopup/CloseButton");
  WaitForNoPopup();
  ComeHomeAgain();
  EXPECT_FALSE(Sees("Welcome cake"));

  OpenOffer("Conversion");
  Tap("PriceButton");
  Tap("Sheet/Buy");
  Await("the coins", [] { return Coins() > 1000; });
  Kill();
  Launch();
  shop::WaitForTheStore();
  EXPECT_FALSE(isThereAfter(0));
  EXPECT_FALSE(isThereAfter(29 * 24));
  // 29 days and 25 hours make 30 days and an hour.
  EXPECT_TRUE(isThereAfter(25));
}

}  // namespace
}  // namespace offers
