/*
 * Tests how catalog prices reach the economy settings, and how the catalog itself is cached,
 * refreshed and retried. The first group launches the whole game with a published catalog and
 * mostly watches the entry fee of level 1, whose shipped value is 200. A published price that
 * differs from it shows which catalog was used. The second group drives a catalog manager of its
 * own and counts its load calls.
 */
#include "sdk/commerce/catalog.h"

#include "base/json.h"
#include "base/type.h"
#include "contracts/economy/catalog_service.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "economy/catalog/simple_catalog_manager.h"
#include "economy/catalog/ystra_catalog_service.h"
#include "economy/settings/economy_settings.h"
#include "economy/testing/economy_fixture.h"
#include "engine/core/time.h"

namespace economy {
namespace {

using sdk::CallsTo;
using sdk::Control;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using Source = ProductsResolutionSource;

struct Catalog : EconomyTest {
  void LaunchAndUpdate() {
    Launch();
    Step(10);
  }
  // Read afresh on each call, so it shows what the latest merge has written.
  static int64_t Fee() { return Settings::Economy().GetGameStartCostForLevel(1).Amount; }
};

TEST_F(Catalog, AFirstStartOfflineHasTheCatalogsPrices) {
  const auto prices = [] {
    const EconomySettings& e = Settings::Economy();
    // The tuple holds copies, so the offline prices survive the clearing below.
    return std::tuple(e.gameStartCostSettings, e.undoCostSettings, e.wildCardCostSettings, e.egpCostSettings,
                      e.lollipopCostSettings, e.ufoCostSettings, e.colorBombCostSettings, e.plus2CostSettings,
                      e.shopScaledCoinsSettings, base::ToJson(e.periodicRewardSetting),
                      base::ToJson(e.diggingEventTokenReplacementReward),
                      base::ToJson(e.diceRollTokenReplacementReward), base::ToJson(e.hiLoTokenReplacementReward));
  };
  Control().SetOffline(true);
  LaunchAndUpdate();
  EXPECT_EQ(Services::Catalog().ResolutionSource(), Source::NONE);
  const auto offline = prices();
  // Emptied so that the comparison at the end can succeed only if the merge has filled it again.
  Settings::Economy().gameStartCostSettings.clear();

  Control().SetOffline(false);
  SignIn();
  ASSERT_TRUE(RunUntil([] { return Services::Catalog().AreProductsAvailable(); }));
  EXPECT_EQ(prices(), offline);
}

TEST_F(Catalog, IsCachedUpdatedWhenOldAndDroppedForANewVersion) {
  PublishCatalogWith("Coins*200", "Coins*111");
  LaunchAndUpdate();
  EXPECT_EQ(Fee(), 111);
  Control().SetOffline(true);
  LaunchAndUpdate();
  EXPECT_EQ(Services::Catalog().ResolutionSource(), Source::CACHE);
  EXPECT_EQ(Fee(), 111);
  Control().SetOffline(false);
  LaunchAndUpdate();

  std::vector<bool> changes;
  // Records one entry for each time the products resolve. The five returns home below leave only
  // four entries, since the one after 11 hours comes too soon to ask again.
  Services::Catalog().ProductsResolved.Add([&](bool hasChanged, Source) { changes.push_back(hasChanged); });
  const auto comeHomeAfter = [&](int hours) {
    base::Clock::Advance(base::TimeSpan::FromHours(hours));
    GoHome();
    Step(10);
  };
  // Old enough for an update, but nothing new has been published yet, hence the first `false`.
  comeHomeAfter(13);
  PublishCatalogWith("Coins*200", "Coins*222");
  // The new price is out, but the last update is only 11 hours old, so the cached 111 stays.
  comeHomeAfter(11);
  EXPECT_EQ(Fee(), 111);
  // Now 13 hours have passed since that update, and the new price arrives.
  comeHomeAfter(2);
  EXPECT_EQ(Fee(), 222);
  comeHomeAfter(24 * 30);
  PublishCatalogWith("Coins*200", "Coins*333");
  // Turning the clock back leaves the last update a month in the future. It must count as old, or
  // no update would come until the clock had caught up.
  comeHomeAfter(-24 * 30);
  EXPECT_EQ(Fee(), 333) << "After a date that was ahead";
  EXPECT_THAT(changes, ElementsAre(false, true, false, true));

  EXPECT_EQ(CallsTo("catalog.clear_cache").size(), 1u);
  // A saved version that differs from the running one makes the next launch clear the cache a
  // second time.
  saves.Handle<CatalogUserData>().Value().appVersion = "0.1";
  Launch();
  EXPECT_EQ(CallsTo("catalog.clear_cache").size(), 2u);
}

TEST_F(Catalog, ABrokenOrEmptyOneNeverStopsTheStart) {
  // Nothing at all, a group without products, bytes that aren't valid UTF-8, and a product with an
  // odd reward.
  for (const char* text :
       {"", "group GameStartGroup", "product \xff\xfe gives:", "group UndoGroup\n product U gives:Nothing*1"}) {
    PublishCatalog(text);
    // Launched twice, so the second start also meets whatever the first one left in the cache.
    LaunchAndUpdate();
    LaunchAndUpdate();
    EXPECT_TRUE(context->IsInitialized());
    EXPECT_EQ(Fee(), 200);
    TakeErrors();
  }
}

TEST_F(Catalog, ANegativePriceIsNoPayment) {
  // Turns a price such as Coins*200 into Coins*-200. The fee, the undo and the team price are all
  // expected to end at 0, so a purchase can't pay the player.
  PublishCatalogWith("costs:Coins*", "costs:Coins*-");
  LaunchAndUpdate();
  EXPECT_EQ(Fee(), 0);
  EXPECT_EQ(Settings::Economy().GetUndoCost(2).Amount(), 0);
  EXPECT_EQ(Settings::Economy().teamCreationCost.Amount(), 0);
}

TEST_F(Catalog, ACachedOneThatDoesNotConvertIsRepairedByTheUpdate) {
  PublishCatalogWith("costs:Coins*200", "costs:Coins*111 gives:Coins*1 gives.Other:Coins*1 gives:Coins*1");
  LaunchAndUpdate();
  // Clears the errors of the first launch, so the list checked below belongs to the second one
  // alone.
  TakeErrors();
  PublishCatalogWith("Coins*200", "Coins*222");
  LaunchAndUpdate();
  // The bad cache gives exactly one error and doesn't keep the update from bringing the new price.
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("YstraCatalogService.LoadCache failed")));
  EXPECT_EQ(Fee(), 222);
}

// Registered before the tests run and present in all of them, so it throws only for a product
// named Bare, which a single test publishes. The lambda captures nothing, as a step is a plain
// function pointer.
const MergeStep choosyStep(130, [](const SettingsReader& catalog) {
  for (const Product& product : catalog.Group(CatalogGroupId::HardLevelOfferGroup)) {
    if (product.Id == "Bare") throw base::FormatError("Its level is no integer.");
  }
});

TEST_F(Catalog, AFailingStepKeepsTheEarlierOnesAndSkipsTheLater) {
  PublishCatalogWith("product TeamCreationCost costs:Coins*1500",
                     "product T costs:Coins*9\ngroup HardLevelOfferGroup\nproduct Bare\ngroup UfoGroup\nproduct U "
                     "level=2 costPercentageOfGameStart=2");
  LaunchAndUpdate();
  EXPECT_EQ(Settings::Economy().GetUfoCost().Amount(), 500);
  // The published text offers a price of 9, but 1500 is expected to stand after the step has
  // thrown.
  EXPECT_EQ(Settings::Economy().teamCreationCost.Amount(), 1500);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("is no integer")));
}

// Launches the game first, as the new manager borrows its catalog and session key. That is why
// `manager` is optional and filled in the constructor body.
struct CatalogManager : EconomyTest {
  CatalogManager() {
    Launch();
    Step(10);
    manager.emplace(*ystra->Catalog(), *ystra->SessionKeyProvider(), CatalogManagerOptions{{"UndoGroup"}},
                    CatalogTrackingHandler(nullptr));
    Control().StartRecording();
    // The launched game has loaded products too, so Loads subtracts the calls made before this
    // point.
    callsBefore = CallsTo("catalog.load_products").size();
  }
  size_t Loads() const { return CallsTo("catalog.load_products").size() - callsBefore; }

  std::optional<SimpleCatalogManager> manager;
  size_t callsBefore = 0;
};

TEST_F(CatalogManager, CallersShareARunAndRunsTakeTurns) {
  // Slow enough for the cancellation and the other callers to arrive while the load is still
  // running.
  Control().Inject("catalog.load_products", {.slowFrames = 5});
  const base::CancelSource impatience;
  const auto impatient = manager->UpdateCatalog(impatience.Token());
  const auto patient = manager->UpdateCatalog();
  const auto resolving = manager->ResolveProducts();
  impatience.Cancel();
  Step(3);
  // Cancelling releases only the caller that gave up. The shared run goes on for the patient one,
  // and the resolving waits for its turn.
  EXPECT_THROW(impatient.Result(), base::CancelledError);
  EXPECT_FALSE(resolving.IsDone());
  Step(6);
  EXPECT_EQ(patient.Result(), CatalogOperationResult::Success);
  EXPECT_EQ(resolving.Result(), CatalogOperationResult::Success);
  // Both updates were served by one load.
  EXPECT_EQ(Loads(), 1u);
  EXPECT_TRUE(manager->AreProductsAvailable());
}

TEST_F(CatalogManager, RetriesAfter5And10And20Seconds) {
  Control().Inject("catalog.load_products", {.fails = true});
  const auto update = manager->UpdateCatalog();
  // The first attempt is made at once, so the loop waits for the second, third and fourth load.
  size_t loads = 1;
  for (float delay : {5.0f, 10.0f, 20.0f}) {
    const float begin = engine::Time::Now();
    ++loads;
    while (Loads() < loads && !update.IsDone()) Run(0.25f);
    // Each delay is measured from the load before it. The tolerance leaves room for polling in
    // quarters of a second.
    EXPECT_NEAR(engine::Time::Now() - begin, delay, 0.5f);
  }
  Step(2);
  EXPECT_EQ(update.Result(), CatalogOperationResult::Error);
  // One attempt and three retries, after which the update gives up with an error.
  EXPECT_EQ(Loads(), 4u);
}

}  // namespace
}  // namespace economy
