/*
 * Tests the timed offers as a player meets them: when their buttons show, when a popup opens by
 * itself, what a purchase gives, and what happens at the end of a sale or offline. The scenarios
 * move the clock and come home again, since offers depend on the day and on the visit. Two more
 * fixtures check that offers leave the season's last chance and an ordinary player's progress
 * alone, and the last test runs the display flow by itself.
 */
#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "contracts/economy/shop_events.h"
#include "economy/testing/economy_fixture.h"
#include "engine/testing/finger.h"
#include "features/offers/offer_display_flow.h"
#include "features/offers/testing/offer_shopper.h"
#include "features/offers/timed_offer_popup.h"
#include "features/season_pass/testing/fairgoer.h"
#include "kit/home/home_screen.h"
#include "liveops/activity_service.h"
#include "sdk/testing/mocked_device_info_service.h"

namespace offers {
namespace {

// The coins are the whole gain of a visit, so they include any that come with the free items.
struct Sale {
  int32_t day;
  std::string offer;
  std::string priceButton;
  // At level 60.
  int64_t coins;
  bool hasFreeItems = false;
};

// One fortnight, in order of days. On each of these days the test expects that offer's button and
// none of the others listed here.
const std::vector<Sale> rotation{
    {1, "BlueParcel", "PriceButton", 6'250},
    {3, "TreatTray", "PriceButton", 5'625, true},
    {5, "Bazaar", "Pack3/PriceButton", 42'500},
    {7, "PlumParcel", "PriceButton", 17'500},
    {8, "Basket", "BuyAll", 40'625},
    {10, "Sundaes", "Pack2/PriceButton", 17'500},
    {12, "BakersDozen", "PriceButton", 16'325, true},
    {14, "BerryParcel", "PriceButton", 40'000},
};

class Offers : public OfferVisit<app::Story> {
 protected:
  // Time alone isn't enough: the activities are fetched again for the new day, and popups that
  // opened by themselves are closed so that the home screen can be tapped.
  void GoToDay(int32_t day) {
    PassTimeUntil(Day(day));
    Services::Activities().Fetch(true);
    CloseTheOffers();
  }

  // A cancelled payment must leave both the balance and the popup as they were, as the second tap
  // on the price relies on the popup still being open.
  static void CancelAndThenBuy(const Sale& sale) {
    SCOPED_TRACE(sale.offer);
    const int64_t before = Coins();
    OpenOffer(sale.offer);
    Tap(sale.priceButton);
    Tap("Sheet/Cancel");
    TapText("Close");
    EXPECT_EQ(Coins(), before);

    Tap(sale.priceButton);
    shop::PayAndCollect();
    // With free items the popup doesn't end at the payment; they have to be claimed and the reward
    // tapped away before the wait below can succeed.
    if (sale.hasFreeItems) {
      Tap("ClaimButton");
      WaitToSee("Tap to collect");
      engine::Finger::Tap(engine::Vec2(20));
    }
    WaitForNoPopup();
    Run(0.5f);
    EXPECT_EQ(Coins() - before, sale.coins);
    EXPECT_FALSE(SeesButtonOf(sale.offer));
  }

  // Collects all that show, so a comparison with a single name fails on an extra button as well as
  // on a missing one.
  static std::vector<std::string> RotatingButtons() {
    std::vector<std::string> shown;
    for (const Sale& sale : rotation) {
      if (SeesButtonOf(sale.offer)) shown.push_back(sale.offer);
    }
    return shown;
  }
};

TEST_F(Offers, APlayerMeetsAndBuysEachOfAFortnightAndMeetsThemAgainAYearLater) {
  ArriveAtHome(60, 1, {"CalendarOffer"});
  CancelAndThenBuy({1, "Conversion", "PriceButton", 6'250});
  CancelAndThenBuy({1, "AirMail", "PriceButton", 10'000});
  for (const Sale& sale : rotation) {
    GoToDay(sale.day);
    EXPECT_THAT(RotatingButtons(), testing::ElementsAre(sale.offer));
    CancelAndThenBuy(sale);
  }
  CancelAndThenBuy({14, "BalloonPost", "PriceButton", 22'500});

  for (const Sale& sale : rotation) {
    // 26 fortnights are 364 days, so each offer falls on the same place in its cycle: the one of
    // day 1 returns on day 365.
    GoToDay(26 * 14 + sale.day);
    EXPECT_THAT(RotatingButtons(), testing::ElementsAre(sale.offer));
  }
}

TEST_F(Offers, OneOpensByItselfEveryEightWeeksSellsEvenAfterAMinuteAndThenStaysAway) {
  // It is sold for two days, and another may take the first.
  const auto comes = [this] {
    if (ComeHomeAndMeet("Blue parcel")) return true;
    PassTime(base::TimeSpan::FromHours(25));
    return ComeHomeAndMeet("Blue parcel");
  };
  ArriveAtHome(38, 1);
  ASSERT_TRUE(comes());
  CloseTheOffers();
  // After two weeks it doesn't open by itself yet; eight weeks after day 1 is 1 + 56 = 57.
  GoToDay(15);
  EXPECT_FALSE(comes());
  PassTimeUntil(Day(57));
  PlayTheNextLevel();
  GiveUp();
  Run(2);
  EXPECT_TRUE(SeesPopup<TimedOfferPopup>()) << "A loss keeps none away";
  CloseTheOffers();
  ASSERT_TRUE(comes());

  bool hasTimedOut = false;
  // The flag is only ever set, so one failed end of loading during the long payment is enough to
  // fail the test.
  const auto listening = Services::EventBus().Listen<economy::EndedLoadingEvent>(
      [&](const auto& end) { hasTimedOut |= !economy::IsSuccess(end.State); });
  const int64_t coins = Coins();
  Tap("PriceButton");
  // Leaves the store's sheet open for over a minute before paying.
  Run(61);
  shop::PayAndCollect();
  EXPECT_FALSE(hasTimedOut);
  // Less than the 6'250 the same offer gives at level 60 in the rotation above, as the coins grow
  // with the level.
  EXPECT_EQ(Coins(), coins + 5'000);
  CloseTheOffers();

  PassTime(base::TimeSpan::FromHours(13));
  EXPECT_FALSE(ComeHomeAndMeet("Blue parcel"));
  EXPECT_FALSE(SeesButtonOf("BlueParcel"));
}

TEST_F(Offers, OneAVisitOpensByItselfHoweverManyAreDue) {
  ArriveAtHome(60, 5, {"CascadingOffer", "CalendarOffer"});
  Quit();
  // Day 61 is four fortnights after day 5, so the same place in the rotation comes up with more
  // than one offer due.
  PassTimeUntil(Day(61));
  Launch();
  WaitForHome();
  for (int visit = 0; visit < 3; ++visit) {
    SCOPED_TRACE(visit);
    Run(2);
    ASSERT_TRUE(SeesPopup<TimedOfferPopup>());
    Tap("CloseButton");
    // Gives a second popup time to appear before its absence is checked; the next one has to wait
    // for another visit.
    Run(2);
    EXPECT_FALSE(SeesPopup<TimedOfferPopup>());
    ComeHomeAgain();
  }
}

TEST_F(Offers, ButtonsAndAnOpenPopupGoWithinASecondOfTheEnd) {
  ArriveAtHome(45, 7, {"CascadingOffer"});
  // The sale ends 12 hours after Day(7). Four seconds are left to see the buttons and open the
  // popup while it still runs.
  PassTimeUntil(Day(7).AddHours(12).AddSeconds(-4));
  Run(0.5f);
  EXPECT_TRUE(SeesButtonOf("PlumParcel") && SeesButtonOf("Cascading"));
  OpenOffer("PlumParcel");
  Await("midnight", [] { return base::Clock::UtcNow() >= Day(7).AddHours(12); });
  Run(1);
  EXPECT_FALSE(kit::HomeScreen::Current()->Shows(kit::HomePlace::GenericOffer));
  EXPECT_FALSE(kit::HomeScreen::Current()->Shows(kit::HomePlace::CascadingOffer));
  Run(0.5f);
  EXPECT_FALSE(SeesPopup<TimedOfferPopup>());
}

TEST_F(Offers, APurchaseThatIsCancelledAfterTheEndTakesThePopupWithIt) {
  ArriveAtHome(45, 7);
  PassTimeUntil(Day(7).AddHours(12).AddSeconds(-5));
  OpenOffer("PlumParcel");
  Tap("PriceButton");
  Await("midnight", [] { return base::Clock::UtcNow() >= Day(7).AddHours(12).AddSeconds(2); });
  // Two seconds after the end the popup is still there because a payment is pending; cancelling
  // that is what lets it go.
  EXPECT_TRUE(SeesPopup<TimedOfferPopup>());
  Tap("Sheet/Cancel");
  TapText("Close");
  WaitForNoPopup();
}

TEST_F(Offers, OfflineNoneOpensByItselfAndNoneSells) {
  ArriveAtHome(38, 1);
  Quit();
  Launch({"-simulateOffline"});
  Run(1);
  EXPECT_FALSE(ComeHomeAndMeet("Blue parcel"));
  // The button still opens the offer offline; the sale stops at the price button, before the
  // store's sheet.
  OpenOffer("BlueParcel");
  Tap("PriceButton");
  WaitToSee("The shop needs a connection.");
  EXPECT_FALSE(CanTap("Sheet/Buy"));
}

using OffersInASeason = season_pass::FairVisit<app::Story>;

TEST_F(OffersInASeason, OneOnSundayTakesNothingFromTheSeasonsLastChanceOnMonday) {
  features = {"season_pass", "offers"};
  Join();
  Give(rules::ItemType::CardBackPart9, 4);
  // Two hours before Monday is still Sunday, and the four hours passed below lead to two hours
  // into Monday.
  PassTimeUntil(Pass().NextMonday().AddHours(-2));
  ComeHomeAgain();
  ASSERT_TRUE(SeesPopup<TimedOfferPopup>());
  CloseTheOffers();

  PassTime(base::TimeSpan::FromHours(4));
  WaitToSee("Tap to collect");
  engine::Finger::Tap(engine::Vec2(20));
  WaitToSee("Missing parts: 2");
  Tap("SkipButton");
  WaitForNoPopup();
  // The last chance was skipped once and must not return on later visits.
  for (int visit = 0; visit < 3; ++visit) {
    ComeHomeAgain();
    EXPECT_FALSE(Sees("Missing parts: 2"));
    CloseTheOffers();
  }
}

using OffersAndTheRegularPlayer = OfferVisit<app::RegularPlayer>;

TEST_F(OffersAndTheRegularPlayer, TheyGetPastAllOfThem) {
  ArriveAtHome(47, 5, {"CascadingOffer"});
  Give(rules::ItemType::Coins, 500'000);
  PassTime(base::TimeSpan::FromHours(13));
  WinTheNextLevel();
  WinTheNextLevel();
  EXPECT_EQ(LevelOrdinal(), 49);
}

using OfferDisplay = economy::EconomyTest;

TEST_F(OfferDisplay, HappensOnlyOnline) {
  LaunchAndOpenShop();
  auto& device = context->Add<sdk::IDeviceInfoService, sdk::MockedDeviceInfoService>();
  int opened = 0;
  // Online comes first, so the count of 1 holds in both rounds: the first opens the popup, the
  // second adds none and ends with CancelledError.
  for (bool isOnline : {true, false}) {
    device.SetHasInternetAccess(isOnline);
    const auto flow = std::make_shared<GenericOfferDisplayFlow>([&] {
      ++opened;
      return base::Task<>();
    });
    context->GetService<framework::IActionQueue>().Enqueue(GenericOfferDisplayFlow::Priority, flow);
    Step(5);
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(base::Is<base::CancelledError>(flow->Completion().Error()), !isOnline);
  }
}

}  // namespace
}  // namespace offers
