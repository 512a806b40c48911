/*
 * Drives the manager against a mock store through three stories: setup that is tried again until
 * the products are complete, resumed purchases that hold back new ones, and one purchase from
 * start to commit. The fixture adds one product and builds the manager. Restart puts a new manager
 * in its place while the mock lives on, which plays the next start of the game.
 */
#include "economy/purchasing/simple_economy_manager.h"

#include <gmock/gmock.h>

#include "economy/testing/economy_mock.h"
#include "engine/testing/engine_fixture.h"

namespace economy {
namespace {

using namespace native;
using testing::ElementsAre;
using testing::HasSubstr;

struct EconomyManager : engine::EngineTest {
  EconomyManager() {
    module.ResultDelaySeconds = 0;
    module.AddProduct({"sku", "Coins", "$1", 100, "USD"});
    Restart();
  }
  void Restart() { manager.emplace(module, EconomyManagerOptions(), EconomyTrackingHandler(nullptr, nullptr)); }

  const CatalogGetExternalPricesResult prices{CatalogGetExternalPricesStatus::YSTRA_CATALOG_GET_EXTERNAL_PRICES_OK,
                                              {{"sku"}}};
  const CatalogResolvedProduct product{.ProductId = "pack", .Contents = {{110001, {}, 100}}};
  EconomyMock module;
  std::optional<SimpleEconomyManager> manager;
};

// The mock knows one of the two products asked for, so the first attempt warns. Adding the second
// changes nothing by itself: the products are still missing after Run(18), and there after Run(2)
// more.
TEST_F(EconomyManager, SetsUpUntilAllProductsAreThereAndKeepsThemForTheNextStart) {
  CatalogGetExternalPricesResult more = prices;
  more.ExternalPrices.push_back({"late"});
  manager->InitStore(more);
  Run(16);
  EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("SetupProducts returned 1/2 products (attempt 0)")));
  module.AddProduct({"late"});
  Run(18);
  EXPECT_FALSE(manager->AreStoreProductsAvailable());
  Run(2);
  EXPECT_TRUE(manager->ArePurchasesAvailable());

  Restart();
  manager->InitStore(prices);
  // Nothing has run since InitStore, so the product can only come from what the earlier manager
  // kept.
  EXPECT_EQ(manager->GetStoreProduct("sku")->PriceInCents, 100);
}

TEST_F(EconomyManager, OpensForPurchasesOnceTheResumedOnesHaveTheirResults) {
  module.DefaultOutcome = EconomyMock::AutoOutcome::Manual;
  const std::string first = module.AddResumablePurchase(product, 3);
  const std::string second = module.AddResumablePurchase(product, 1);
  manager->InitStore(prices);
  Step(10);
  module.RaisePurchaseSucceeded(first);
  // One of the two resumed purchases still has no result, which is enough to keep purchases
  // closed.
  EXPECT_FALSE(manager->ArePurchasesAvailable());
  module.RaisePurchasePending(second, {});
  module.RaisePurchaseSucceeded(second);
  EXPECT_TRUE(manager->ArePurchasesAvailable());

  const auto resumed = manager->GetResumedPurchases();
  // The product holds 100 of its item and was bought three times, hence 300.
  EXPECT_EQ(resumed.at(0)->Result()->Success->ContentToDeliver.at(0).Amount, 300u);
  // The second stays uncommitted, so Dispose reports that one alone.
  resumed[0]->Commit();
  manager->Dispose();
  EXPECT_THAT(TakeErrors(),
              ElementsAre(HasSubstr("Uncommitted resumed purchase at Dispose: mock_resumable_2 (Pending)")));
}

TEST_F(EconomyManager, APurchaseIsAwaitedAndCommittedOnce) {
  const auto handler = manager->Purchase(product, 1);
  const base::Task<> done = handler->ToAwaitable();
  EXPECT_TRUE(RunUntil([&] { return done.IsDone(); }));
  EXPECT_EQ(handler->Commit(), EconomyCommitErrorCode::YSTRA_ECONOMY_COMMIT_ERROR_CODE_OK);
  // The first commit used the purchase up; a second is an error in the log, not a crash.
  handler->Commit();
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("INVALID_PURCHASE_ID")));
}

}  // namespace
}  // namespace economy
