/*
 * Checks purchases, the free gift and the legal notices. The Shop tests launch the game with the
 * shop open, steer the store's answers through Control and compare the coin balance, often after a
 * restart so that saved state counts rather than memory. Many of them inject a fault into a store
 * call and expect a paid purchase to give its items exactly once. The last tests work without that
 * fixture and cover the action dispatcher and the choice and display of notices.
 */
#include "contracts/economy/shop_events.h"
#include "contracts/economy/shop_service.h"
#include "contracts/player_data/localization_settings.h"
#include "economy/store/action_dispatcher.h"
#include "economy/store/legal_disclaimer.h"
#include "economy/store/store_purchases.h"
#include "economy/testing/economy_fixture.h"
#include "economy/testing/local_mock_store.h"
#include "economy/testing/mock_shop_service.h"
#include "engine/platform/app.h"
#include "engine/widgets/label.h"
#include "player_data/settings/service_settings.h"
#include "player_data/settings/shop_settings.h"
#include "sdk/sheet_door.h"
#include "sdk/testing/mocked_device_info_service.h"
#include "ui/testing/ui_world.h"

namespace economy {
namespace {

using sdk::Control;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using enum StoreStatusCode;

// The coins that one PQXHCPack1 delivers; balances are counted in multiples of it.
constexpr uint32_t pack = 2000;

struct Shop : EconomyTest {
  Shop() { LaunchAndOpenShop(); }

  static framework::IAsync<PurchaseResponse> Buy() { return Services::Shop().Purchase("PQXHCPack1"); }

  // The five steps after the answer leave time for the events and the grant that follow it.
  StoreStatusCode BuyAndWait() {
    const auto purchase = Buy();
    EXPECT_TRUE(RunUntil([&] { return purchase.IsDone(); }));
    Step(5);
    return purchase.Result().Status;
  }

  // Launches again before reading the balance, so coins that were granted but not saved would be
  // missed here.
  uint32_t BalanceAfterRestart() {
    Control().Reset();
    LaunchAndOpenShop();
    return Balance();
  }

  // Appends the name at each event of the type, so a test can check the order across several
  // types.
  template <class Event>
  void Note(const std::string& name) {
    context->Subscribe<Event>([this, name](const Event&) { events.push_back(name); });
  }

  std::vector<std::string> events;
};

// The order matters: the purchase is announced as ended before its items are added. The restart at
// the end shows that the coins were saved and that the finished purchase is not granted anew.
TEST_F(Shop, APaidPurchaseGivesItsItemsOnce) {
  const Product& product = Services::Shop().GetProducts(CatalogGroupId::PQXStoreCoinPacks)->front();
  EXPECT_TRUE(Services::Shop().IsShopAvailable());
  EXPECT_EQ(Services::Shop().GetProductPrice(&product, "?"), "$0.99");
  Note<StartedPurchaseEvent>("started");
  Note<EndedPurchaseEvent>("ended");
  Note<AddPurchasedProductsEvent>("added");
  EXPECT_EQ(BuyAndWait(), StoreStatusCodeSuccess);
  EXPECT_THAT(events, ElementsAre("started", "ended", "added"));
  EXPECT_THAT(Control().Command("inventory.journal"), HasSubstr("110001 2000 2000 300 "));
  EXPECT_THAT(sdk::CallsTo("store.purchase").back().arguments[2],
              HasSubstr(R"(pricepoint0","itemAmounts":[{"item":{"id":110036,"payload":null},"amount":2000}]}})"));
  EXPECT_EQ(BalanceAfterRestart(), pack);
}

TEST_F(Shop, EveryProductOnSaleCanBeGranted) {
  for (CatalogGroupId group : base::ValuesOf<CatalogGroupId>()) {
    const auto* products = Services::Shop().GetProducts(group);
    // Groups that the shop does not load give null and are replaced by an empty list. The loop
    // runs over a copy, so the purchases inside it cannot disturb it.
    for (const Product& product : products ? *products : std::vector<Product>()) {
      if (product.IsFree()) continue;
      const auto purchase = Services::Shop().Purchase(product.Id);
      Step(5);
      EXPECT_EQ(purchase.Result().Status, StoreStatusCodeSuccess) << product.Id;
    }
  }
}

// Covers four unpaid outcomes and then a call that fails outright. The five attempts lead to three
// commits, and the balance is still zero after a restart.
TEST_F(Shop, AnUnpaidPurchaseNeverGives) {
  for (StoreStatusCode outcome :
       {StoreStatusCodeCancelled, StoreStatusCodeError, StoreStatusCodeRejected, StoreStatusCodePending}) {
    Control().Command("store.next_outcome", std::to_string(static_cast<int>(outcome)));
    EXPECT_EQ(BuyAndWait(), outcome);
  }
  Control().Inject("store.purchase", {.fails = true});
  EXPECT_EQ(BuyAndWait(), StoreStatusCodeError);
  EXPECT_EQ(sdk::CallsTo("store.commit").size(), 3u);
  EXPECT_EQ(BalanceAfterRestart(), 0u);
}

// The pending purchase has to survive a restart without giving anything. Once paid it gives 2000
// coins, and the second restart must still show 2000, not 4000.
TEST_F(Shop, APendingPurchaseGivesWhenItIsPaid) {
  Control().Command("store.next_outcome", "3");
  BuyAndWait();
  EXPECT_EQ(BalanceAfterRestart(), 0u);
  Control().Command("store.pay");
  Step(5);
  EXPECT_EQ(Balance(), pack);
  EXPECT_EQ(BalanceAfterRestart(), pack);
}

TEST_F(Shop, AnswersInsideTheCallLateOrTwiceGiveOnce) {
  uint32_t expected = 0;
  // Each fault hits both the purchase and the commit. The expected balance grows by one pack a
  // round, to 2000, 4000, 6000 and 8000, so a doubled answer that granted twice would show at
  // once.
  for (const native::Fault& fault :
       {native::Fault{.atOnce = true}, {.slowFrames = 40}, {.twice = true}, {.twice = true, .atOnce = true}}) {
    Control().Inject("store.purchase", fault);
    Control().Inject("store.commit", fault);
    EXPECT_EQ(BuyAndWait(), StoreStatusCodeSuccess);
    EXPECT_EQ(Balance(), expected += pack);
    // Doubled answers may log errors, which are collected here so that they do not count against
    // the test.
    if (fault.twice) TakeErrors();
  }
  EXPECT_EQ(BalanceAfterRestart(), expected);
}

TEST_F(Shop, APurchaseCutOffBeforeItsCommitGivesAtTheNextStart) {
  // Ways to leave a purchase unfinished: no answer to the commit or to the purchase, a commit
  // slower than the five steps below, and a failed commit.
  const std::pair<const char*, native::Fault> cuts[] = {{"store.commit", {.silent = true}},
                                                        {"store.purchase", {.silent = true}},
                                                        {"store.commit", {.slowFrames = 100}},
                                                        {"store.commit", {.fails = true}}};
  uint32_t expected = 0;
  for (const auto& [call, fault] : cuts) {
    Control().Inject(call, fault);
    Buy();
    Step(5);
    EXPECT_EQ(Balance(), expected);
    // The coins are absent before the restart and there after it. The extra restart after the loop
    // checks that none of the four purchases is granted again.
    EXPECT_EQ(BalanceAfterRestart(), expected += pack);
  }
  EXPECT_EQ(BalanceAfterRestart(), expected);
}

TEST_F(Shop, TheIndicatorTimesOutInFocusedTimeAndThePurchaseStillGives) {
  std::vector<StoreStatusCode> ends;
  context->Subscribe<EndedLoadingEvent>([&](const EndedLoadingEvent& event) { ends.push_back(event.State); });
  // At 60 frames a second the answer takes 60 seconds. The 30 seconds without focus bring no
  // timeout, while 21 more with focus do. The last 10 make 61 in all, so the answer has arrived
  // and the coins are given despite the timeout.
  Control().Inject("store.purchase", {.slowFrames = 60 * 60});
  Buy();
  engine::App::SetFocus(false);
  Run(30);
  EXPECT_THAT(ends, ElementsAre());
  engine::App::SetFocus(true);
  Run(21);
  EXPECT_THAT(ends, ElementsAre(StoreStatusCodePending));
  // The timeout ends the indicator, not the purchase, so a second attempt is still turned away.
  EXPECT_TRUE(Buy().IsFailure());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("already in progress")));
  Run(10);
  EXPECT_EQ(Balance(), pack);
}

// Saved products make the shop look available, but a purchase needs an answer from this session.
// The waits of 5 and 10 seconds outlast the 2 seconds before a first fetch and the 10 seconds
// before a retry, 12 in all.
TEST_F(Shop, OfflineItShowsTheSavedPricesAndSellsOnlyOnceTheStoreAnswers) {
  Control().SetOffline(true);
  Launch();
  Run(5);
  EXPECT_TRUE(Services::Shop().IsShopAvailable());
  EXPECT_TRUE(Buy().IsFailure());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("NOT updated in this session")));
  EXPECT_THAT(tracking->events, Contains(HasSubstr("NoUpdateThisSession")));
  Control().SetOffline(false);
  Run(10);
  EXPECT_EQ(BuyAndWait(), StoreStatusCodeSuccess);
}

// Lasts 20 frames, so a test can look at the balance while it is still running.
base::Routine Celebrate(PurchaseResponse) {
  for (int frame = 0; frame < 20; ++frame) co_yield base::nextFrame;
}

// After 10 steps the routine is still running and nothing is granted; after 30 the caller's 77
// coins are there, not the 2000 of the product.
TEST_F(Shop, OwnContentsAreGrantedAfterTheCallersRoutine) {
  const Product& product = Services::Shop().GetProducts(CatalogGroupId::PQXStoreCoinPacks)->front();
  EXPECT_TRUE(Services::Shop().Purchase(&product, {{rules::ItemType::Coins, 77}}, Celebrate));
  Step(10);
  EXPECT_EQ(Balance(), 0u);
  Step(20);
  EXPECT_EQ(Balance(), 77u);
}

// The restart comes halfway through the routine, before the grant. The second restart checks that
// the 77 coins are not given twice.
TEST_F(Shop, ARestartDuringTheCallersRoutineLosesNothing) {
  const Product& product = Services::Shop().GetProducts(CatalogGroupId::PQXStoreCoinPacks)->front();
  Services::Shop().Purchase(&product, {{rules::ItemType::Coins, 77}}, Celebrate);
  Step(10);
  EXPECT_EQ(BalanceAfterRestart(), 77u);
  EXPECT_EQ(BalanceAfterRestart(), 77u);
}

// The item that fails stands first, so the coins behind it show that the grant goes on after the
// error.
TEST_F(Shop, AnItemThatCannotBeClaimedDoesNotCostThePlayerTheOthers) {
  const Product& product = Services::Shop().GetProducts(CatalogGroupId::PQXStoreCoinPacks)->front();
  Services::Shop().Purchase(&product, {{rules::ItemType::Passport, 1}, {rules::ItemType::Coins, 77}});
  Step(10);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Cannot claim rewards of type: Passport")));
  EXPECT_EQ(BalanceAfterRestart(), 77u);
}

TEST_F(Shop, TheFreeGiftRestsAfterItIsClaimed) {
  EXPECT_TRUE(Services::Shop().CanGetFreeItem());
  context->Publish(ShopFreeItemClaimedEvent{});
  // Moves the clock by exactly the locked time, which leaves zero and is not enough. One more step
  // takes the remainder below zero.
  base::Clock::Advance({Settings::ShopSettings().freeGiftLockedSeconds * base::ticksPerSecond});
  EXPECT_FALSE(Services::Shop().CanGetFreeItem());
  Step();
  EXPECT_TRUE(Services::Shop().CanGetFreeItem());
}

TEST_F(Shop, AFreeGiftOfAWrongDateIsThereOnceHoweverOftenTheDateIsWrong) {
  // The second claim is made with the clock ahead by the slip. Switching back and forth must not
  // free the gift; only real time beyond that claim does, here another slip.
  for (const base::TimeSpan slip : {base::TimeSpan::FromHours(12), base::TimeSpan::FromDays(1)}) {
    context->Publish(ShopFreeItemClaimedEvent{});
    base::Clock::Advance(slip);
    context->Publish(ShopFreeItemClaimedEvent{});
    for (int time = 0; time < 3; ++time) {
      base::Clock::Advance(-slip);
      EXPECT_FALSE(Services::Shop().CanGetFreeItem());
      base::Clock::Advance(slip);
      EXPECT_FALSE(Services::Shop().CanGetFreeItem());
    }
    base::Clock::Advance(slip);
    EXPECT_TRUE(Services::Shop().CanGetFreeItem());
  }
}

// Dhaka is 12 hours ahead of Guatemala, so the claim seems to lie 12 hours in the future. Left
// like that, it would still lock the gift after 5 and 10 hours; the checks expect it to be free by
// then.
TEST_F(Shop, AJourneyToTheWestCostsNoFreeGift) {
  const base::Subscription home([&zone = base::TimeZone::Local()] { base::TimeZone::SetLocal(zone); });
  base::TimeZone::SetLocal(*base::TimeZone::Find("Asia/Dhaka"));
  context->Publish(ShopFreeItemClaimedEvent{});
  base::TimeZone::SetLocal(*base::TimeZone::Find("America/Guatemala"));
  EXPECT_FALSE(Services::Shop().CanGetFreeItem());
  for (int hours = 0; hours < 15; hours += 5) {
    base::Clock::Advance(base::TimeSpan::FromHours(5));
    EXPECT_TRUE(Services::Shop().CanGetFreeItem());
  }
}

// The local store answers a listed SKU between 4.9 and 5.1 seconds and an unlisted one at once
// with an error. It reports an error for Commit, yet the purchase counts as a success.
TEST_F(Shop, PurchasesWorkOverTheLocalStore) {
  LocalMockStore store;
  StoreTracker tracker(*tracking);
  StorePurchases purchases(store, tracker, *context);
  EXPECT_EQ(purchases.Begin({"unlisted"}, {}).Result().Status, StoreStatusCodeError);
  const auto purchase = purchases.Begin({std::string(LocalMockStore::skuPrefix) + "hcpack2.test"}, {});
  Run(4.9f);
  EXPECT_FALSE(purchase.IsDone());
  Run(0.2f);
  EXPECT_EQ(purchase.Result().Status, StoreStatusCodeSuccess);
  EXPECT_EQ(store.Commit(*purchase.Result().TransactionId, [](auto...) {}), native::Result::YSTRA_RESULT_ERROR);
}

using StoreLayer = engine_support::GameTest;

// The mock shop throws NotImplementedError, which must arrive in the fallback instead of escaping
// from the dispatcher.
TEST_F(StoreLayer, ADispatchedActionThatFailsReachesItsFallback) {
  engine_support::Dispatcher::Initialize();
  std::exception_ptr caught;
  ActionDispatcher::RunWithFallback([] { MockShopService().IsShopAvailable(); }, [&](auto error) { caught = error; });
  Step(2);
  EXPECT_TRUE(base::Is<base::NotImplementedError>(caught));
}

using LegalNoticeOnScreen = ui::UiTest;

TEST_F(LegalNoticeOnScreen, ShowsOneNoticeAndTheTermsOnASheet) {
  context.Add<sdk::IDeviceInfoService, sdk::MockedDeviceInfoService>();
  const auto view = Build("Notice : shop/legal_disclaimer", ui::UiWorld::ShowTown());
  Step(2);
  EXPECT_TRUE(view->Find("License")->IsActive());
  EXPECT_FALSE(view->Find("Refund")->IsActive());
  Tap("Terms");
  // An assertion rather than an expectation, because the next line dereferences the sheet. The
  // terms must open inside the game, so no address may have been opened.
  ASSERT_TRUE(sdk::Sheets().FrontSheet());
  EXPECT_EQ(sdk::Sheets().FrontSheet()->content.text.key, "Shop.LegalDisclaimer.Terms.Text");
  EXPECT_THAT(engine::App::OpenedAddresses(), ElementsAre());
  sdk::Control().Reset();
}

TEST_F(LegalNoticeOnScreen, HasTheServersWordingIfThereIsOne) {
  context.Add<sdk::IDeviceInfoService, sdk::MockedDeviceInfoService>();
  // Set before the view is built, so that the label can take up this wording.
  Settings::TextAssetsOverride().TextAssetsByName["PurchaseLicense"] = "Play with it, but keep it here.";
  const auto view = Build("Notice : shop/legal_disclaimer", ui::UiWorld::ShowTown());
  Step(2);
  EXPECT_EQ(view->Find("License")->Get<engine::Label>()->Text(), "Play with it, but keep it here.");
}

// With KR and US together the License notice wins; once the US switch is thrown the same countries
// give Refund. Without any country it is License, even with the switch thrown.
TEST(LegalNotices, FollowTheCountryAndTheKillSwitches) {
  player_data::DisclaimersAndBalanceSettings settings;
  EXPECT_EQ(LegalNoticeFor({"KR", "US", ""}, settings), LegalNotice::License);
  EXPECT_EQ(LegalNoticeFor({"us", "DE", ""}, settings), LegalNotice::None);
  settings.killSwitchForUSDisclaimer = true;
  EXPECT_EQ(LegalNoticeFor({"KR", "US", ""}, settings), LegalNotice::Refund);
  EXPECT_EQ(LegalNoticeFor({"", "", ""}, settings), LegalNotice::License);
}

}  // namespace
}  // namespace economy
