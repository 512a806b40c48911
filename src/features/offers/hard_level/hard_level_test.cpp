/*
 * Plays through the rests of the hard level offer: a refusal at 25, a purchase at 47, and visits
 * to levels on either side of each rest. Each visit sets the level, presses Play and sees which
 * popup comes first. The steps share one player, so their order matters.
 */
#include <gmock/gmock.h>

#include "app/testing/tracked_events.h"
#include "contracts/levels/level_progression_service.h"
#include "features/offers/testing/offer_shopper.h"

namespace offers {
namespace {

class HardLevelOffer : public OfferVisit<app::Story> {
 protected:
  // SetCurrentLevel counts from 0: for 47 it gets 45, the 46th level, and the increase leads to
  // ordinal 47. When true, the offer is left open for the caller to deal with.
  static bool ComesAt(int32_t level) {
    // By way of the level before it: several hard ones in a row are not all shown as hard.
    Services::LevelProgression().SetCurrentLevel(level - 2);
    Services::LevelProgression().IncreaseCurrentLevel();
    Tap("Play/PlayButton");
    Await("a popup", [] { return CanTap("StartButton") || CanTap("HardLevelPopup/CloseButton"); });
    if (!CanTap("StartButton")) return true;
    LeaveThePlayPopup();
    return false;
  }

  static void LeaveThePlayPopup() {
    Await("the play popup", [] { return CanTap("StartButton"); });
    Tap("CloseButton");
    WaitForNoPopup();
  }
};

TEST_F(HardLevelOffer, RestsFifteenLevelsAfterARefusalAndFiveAfterAPurchase) {
  ArriveAtHome(25, 1);
  ASSERT_TRUE(ComesAt(25));
  Tap("HardLevelPopup/CloseButton");
  LeaveThePlayPopup();
  // The refusal at 25 rests until 25 + 15 = 40, so 39 is the last level without an offer.
  for (const int32_t level : {25, 31, 39}) EXPECT_FALSE(ComesAt(level)) << level;

  ASSERT_TRUE(ComesAt(47));
  Tap("PriceButton");
  Tap("Sheet/Cancel");
  TapText("Close");
  EXPECT_EQ(Coins(), 1000);
  Tap("PriceButton");
  shop::PayAndCollect();
  LeaveThePlayPopup();
  EXPECT_EQ(Coins(), 1000 + 5625);
  for (const int32_t level : {47, 50}) EXPECT_FALSE(ComesAt(level)) << level;

  EXPECT_EQ(app::TrackedGenericEvents("hardLevelOffer", "offer_shown").size(), 2u);
  // Cancelling at the store isn't a refusal; just the close button at 25 was.
  EXPECT_EQ(app::TrackedGenericEvents("hardLevelOffer", "offer_ignored").size(), 1u);
  const std::vector<std::string> purchase = app::TrackedGenericEvents("hardLevelOffer", "offer_purchased").at(0);
  EXPECT_THAT(std::vector(purchase.begin() + 2, purchase.begin() + 7),
              testing::ElementsAre("47", testing::EndsWith("Hard"),
                                   R"({"ShopScaledCoins":4500,"Undo":3,"WildCard":2,"ExtraCards":2})", "$1.99", "USD"));
  EXPECT_TRUE(ComesAt(59));
}

}  // namespace
}  // namespace offers
