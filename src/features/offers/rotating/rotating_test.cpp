/*
 * Plays the rotating offers through the home screen and the shop as a player would, and checks
 * what the player owns, sees and can tap afterwards. The visits start with 1000 coins at a chosen
 * level and day of the fortnight, and the day decides which offers are on. Two further tests cover
 * the choice of popup paths and the lookup of settings by interface, and the last one tests the
 * saved record without a game.
 */
#include <gmock/gmock.h>

#include <set>

#include "base/json.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "features/offers/rotating/offer_popups.h"
#include "features/offers/rotating/offer_services.h"
#include "features/offers/testing/offer_shopper.h"
#include "sdk/testing/sdk_fixture.h"

namespace offers {
namespace {

using rules::ItemType;
using testing::ElementsAre;

using RotatingOffers = OfferVisit<app::Story>;
using LongOffers = RotatingOffers;

// Repeats the purchase with a kill at every write to storage and gathers the distinct results.
// Anything half done would show up as a third outcome.
TEST_F(LongOffers, AKillGivesTheCoinsWithTheirFreeItemsAndTheEndOfTheOfferOnceOrNothing) {
  ArriveAtHome(38, 3);
  OpenOffer("TreatTray");
  const int64_t wildcards = Owned(ItemType::WildCard);
  const auto buy = [] {
    Tap("PriceButton");
    Tap("Sheet/Buy");
    Await("the coins", [] { return Coins() > 1000; });
  };
  std::set<std::vector<int64_t>> outcomes;
  KillAtEveryWrite(buy, [&] {
    // The first round looks at the game as it came up after the kill. The two restarts after it
    // would reveal a purchase that is granted again at a later start.
    for (int start = 0; start < 3; ++start) {
      if (start > 0) RestartInPlace();
      Run(1.5f);
      ui::PopupManager::Instance().CloseAll();
      Run(1);
    }
    const auto onSale = Services::GetService<Offer1PlusXService>().GetActiveOffers();
    // Coins, wildcards gained and offers still on sale.
    outcomes.insert({Coins(), Owned(ItemType::WildCard) - wildcards, std::ssize(onSale)});
  });
  // A set is sorted, so the untouched state with 1000 coins comes first. The completed one has
  // 4500 more coins, both wildcards and no offer left.
  EXPECT_THAT(outcomes, ElementsAre(ElementsAre(1000, 0, 1), ElementsAre(5500, 2, 0)));
}

TEST_F(RotatingOffers, APurchaseThatIsPaidLaterShowsItsFreeItemsAfterTheCoins) {
  ArriveAtHome(38, 3);
  OpenOffer("TreatTray");
  const int64_t wildcards = Owned(ItemType::WildCard);
  sdk::Control().Command("store.next_outcome", "3");
  Tap("PriceButton");
  Tap("Sheet/Buy");
  TapText("Close");
  // Nothing is granted while the payment is outstanding.
  EXPECT_EQ(Owned(ItemType::WildCard), wildcards);

  sdk::Control().Command("store.pay", "");
  shop::CollectThePurchase();
  // The free items are shown after the popup has gone, so the order of these two waits is part of
  // the test.
  Await("the offer to go", [] { return !SeesPopup<Offer1PlusXPopup>(); });
  WaitToSee("+3 free");
  EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 2);
}

TEST_F(RotatingOffers, TheFirstWhoMayBuyTheDozenAlreadyHasUseForEveryBoostersTime) {
  ArriveAtHome(38, 12);
  OpenOffer("BakersDozen");
  Tap("PriceButton");
  shop::PayAndCollect();
  using enum economy::TimeLimitedBooster;
  // The one purchase must start all three boosters, and ElementsAre also holds them to this order.
  EXPECT_THAT(Services::TimeLimitedBoostersService().GetActivatedTimeLimitedBoosters(),
              ElementsAre(FreeEntry, ColorBombPreGameBooster, CoinReward));
}

TEST_F(RotatingOffers, ABazaarPackIsSoldOnceInAnOccurrence) {
  ArriveAtHome(38, 5);
  OpenOffer("Bazaar");
  Tap("Pack2/PriceButton");
  shop::PayAndCollect();
  // After a restart, only what was saved can tell that the pack is sold.
  RestartInPlace();
  CloseTheOffers();
  OpenOffer("Bazaar");
  EXPECT_TRUE(CanTap("Pack1/PriceButton") && Sees("Sold"));
  // With one pack sold, the rest can still be bought singly but no longer all together.
  EXPECT_FALSE(CanTap("Pack2/PriceButton") || CanTap("BuyAll"));

  // Day 19 is day 5 of the next fortnight, so a new occurrence is on and its packs are unsold.
  PassTimeUntil(Day(19));
  CloseTheOffers();
  OpenOffer("Bazaar");
  EXPECT_TRUE(CanTap("Pack2/PriceButton"));
}

TEST_F(RotatingOffers, NonsenseInTheSettingsOnlyHidesTheOffer) {
  ArriveAtHome(38, 1);
  auto& settings = Settings::Get<GenericOffer1Settings>();
  const GenericOffer1Settings sound = settings;
  // The last slip asks for level 39, one above the player's.
  const std::vector<std::function<void()>> slips{
      [&] { settings.endTimestamp = INT64_MAX; }, [&] { settings.endTimestamp = INT64_MIN; },
      [&] { settings.productId = "blueparcel"; }, [&] { settings.productId.clear(); },
      [&] { settings.availableFromLevel = 39; },
  };
  for (const auto& slip : slips) {
    // Undoes the previous slip, so that each one is tried alone.
    settings = sound;
    settings.reminderCooldown = settings.exclamationCooldown = settings.afterPurchaseCooldown = INT64_MAX;
    Run(0.3f);
    // The button has to come back first; otherwise a slip could pass because the one before it
    // still hides the offer.
    EXPECT_TRUE(SeesButtonOf("BlueParcel"));
    slip();
    Run(0.3f);
    EXPECT_FALSE(SeesButtonOf("BlueParcel"));
  }
  // The last slip is still in place, so the home screen is also built anew with it.
  ComeHomeAgain();
}

TEST_F(RotatingOffers, APlusOffersPopupFallsBackWithAComplaint) {
  ArriveAtHome(10, 1);
  auto& family = Settings::Get<Offer1Plus12FeatureSettings>();
  family.genericOfferPopupVariantAssetPathList = {{2, "family"}};
  // Entry 0, for the offer 1, is null, and entry 1, for the offer 2, has variants for 2 and 4
  // items.
  family.perOfferPopupVariantAssetPathList = {std::nullopt, {{{{2, "two"}, {4, "four"}}}}};
  EXPECT_EQ(family.GetGenericOfferPopupAssetPath(2, 2).path, "two");
  EXPECT_EQ(family.GetGenericOfferPopupAssetPath(2, 5).path, "four");
  EXPECT_EQ(family.GetGenericOfferPopupAssetPath(1, 2).path, "family");
  EXPECT_EQ(family.GetGenericOfferPopupAssetPath(0, 2).path, "family");
  // The error comes from the request for 5 items. The two calls that fall back to the family find
  // a match there and only warn.
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(RotatingOffers, AnInterfaceFindsItsFirstSectionOfTheSettings) {
  ArriveAtHome(10, 1);
  EXPECT_EQ(&Settings::Get<IGenericOfferSettings>(), &Settings::Get<GenericOffer1Settings>());
  EXPECT_EQ(&Settings::Get<IMultiOfferSettings>(), &Settings::Get<OfferBazaarSettings>());
  // An interface that no settings section implements must throw.
  EXPECT_THROW(Settings::Get<framework::IGameService>(), base::ArgumentOutOfRangeError);
}

TEST(Offer1PlusXRecord, TheOldLayoutMovesIntoAnEmptyFirstSlotOnly) {
  EXPECT_FALSE(Offer1PlusXData().MigrateLegacyRootIntoSlot0());

  // The root has the old values, and the only slot is null and thus free to take them.
  auto old = base::FromJson<Offer1PlusXData>(R"({"ProductId": "A", "lastPurchasedOfferId": 7, "offersData": [null]})");
  EXPECT_TRUE(old.MigrateLegacyRootIntoSlot0());
  EXPECT_EQ(old.Slot(0)->ProductId, "A");
  EXPECT_EQ(old.Slot(0)->lastPurchasedOfferId, 7);
  EXPECT_TRUE(old.Slot(1) && !old.Slot(2));
  EXPECT_FALSE(old.MigrateLegacyRootIntoSlot0());

  old.ProductId = "B";
  // The call still answers true for the new root value, but the slot is taken and keeps "A".
  EXPECT_TRUE(old.MigrateLegacyRootIntoSlot0());
  EXPECT_EQ(old.Slot(0)->ProductId, "A");
}

}  // namespace
}  // namespace offers
