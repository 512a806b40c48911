/*
 * Tests the inventory, catalog and store against the SDK library that the fixture starts.
 * Callbacks wait for Pump, so checks on events come after it, and another StartSdk plays the next
 * run of the game to show what was kept. LongInventory goes further: it forks a child that makes
 * transactions, kills it, and compares the library's journal with the numbers that the child
 * confirmed through a pipe.
 */
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <sstream>
#include <thread>

#include "base/random.h"
#include "sdk/commerce/catalog.h"
#include "sdk/commerce/economy.h"
#include "sdk/commerce/inventory.h"
#include "sdk/commerce/store.h"
#include "sdk/sheet_door.h"
#include "sdk/testing/sdk_fixture.h"

namespace sdk {
namespace {

using testing::ElementsAre;
using enum InventoryOperationStatus;

constexpr int64_t coins = 110001;

struct Commerce : SdkTest {
  Commerce() {
    settings->InitializeInventory = true;
    settings->InitializeStoreModule = true;
    settings->InitializeEconomy = true;
    settings->InventoryRegistryPath = "catalog/inventory_registry.txt";
  }
};

TEST_F(Commerce, TheInventoryEchoesWhatItAcceptedAfterTheCallAndKeepsIt) {
  IInventory& inventory = *StartSdk().Inventory();
  std::vector<uint32_t> echoes;
  inventory.ItemUpdated.Add([&](const auto& all) { echoes.push_back(all[0].ItemUpdates[0].NewBalance->NewBalance); });
  const InventoryItemHandle handle = inventory.GetItemHandle(coins).ItemHandle;

  EXPECT_EQ(inventory.ChangeBalance(handle, 10, {}).Status, YSTRA_INVENTORY_OPERATION_STATUS_SUCCESSFUL);
  // 10 - 11 would be -1, below the lowest balance, so the change is refused and makes no echo.
  // Adding 1 to UINT32_MAX below is refused for overflowing.
  EXPECT_EQ(inventory.ChangeBalance(handle, -11, {}).Status, YSTRA_INVENTORY_OPERATION_STATUS_LOCALLY_REJECTED);
  inventory.SetBalance(handle, UINT32_MAX, {});
  EXPECT_EQ(inventory.ChangeBalance(handle, 1, {}).Status, YSTRA_INVENTORY_OPERATION_STATUS_LOCALLY_REJECTED);
  // A change by 0 is still a transaction: it is accepted and accounts for the second UINT32_MAX
  // among the echoes.
  inventory.ChangeBalance(handle, 0, {});
  EXPECT_EQ(inventory.GetItemHandle(7).Status, YSTRA_INVENTORY_OPERATION_STATUS_ITEM_TYPE_ID_NOT_FOUND);
  EXPECT_EQ(inventory.GetBalance({}).Status, YSTRA_INVENTORY_OPERATION_STATUS_INVALID_ITEM_HANDLE);
  EXPECT_THAT(echoes, ElementsAre());
  Pump();
  EXPECT_THAT(echoes, ElementsAre(10, UINT32_MAX, UINT32_MAX));

  inventory.Dispose();
  EXPECT_THROW(inventory.GetBalance(handle), base::ObjectDisposedError);
  IInventory& restarted = *StartSdk().Inventory();
  EXPECT_EQ(restarted.GetBalance(restarted.GetItemHandle(coins).ItemHandle).Balance, UINT32_MAX);
}

TEST_F(Commerce, TheCatalogIsCachedAcrossRestartsAndResolvesTheDefaultCandidate) {
  ICatalog* catalog = StartSdk().Catalog();
  // G holds one product with a price of 5 coins and two candidates for its contents: one named
  // Other, and one without a name, which is the default.
  Control().Command("catalog.publish",
                    "version 7\nitem Coins 110001\ngroup G\n product P a=b:c costs:Coins*5 # cheap\n "
                    "gives.Other:Coins*1 gives:Coins*2@x");
  EXPECT_EQ(catalog->GetProducts("G")->Status, CatalogGetProductsStatus::YSTRA_CATALOG_GET_PRODUCTS_CACHE_EMPTY);
  EXPECT_EQ(catalog->LoadBundledProducts("missing.txt", {}),
            CatalogLoadBundleResult::YSTRA_CATALOG_LOAD_BUNDLE_INVALID_PATH);
  catalog->LoadProducts({});

  catalog = StartSdk().Catalog();
  EXPECT_EQ(catalog->GetCacheInfo().Source, CatalogCacheSource::YSTRA_CATALOG_CACHE_SOURCE_BACKEND);
  EXPECT_EQ(catalog->GetProducts("G")->Products.at(0).ContentsCandidates.size(), 2u);
  CatalogProductGroupsHolder groups;
  catalog->ResolveProductGroups({"G", "H"}, [&](auto, const auto& holder) { groups = holder.value(); });
  Pump();
  EXPECT_EQ(groups.FailedProductGroups.at(0).ProductGroupId, "H");
  const CatalogResolvedProduct& product = groups.SuccessProductGroups.at(0).ResolvedProducts.at(0);
  EXPECT_EQ(product.CatalogVersion, "7");
  // The unnamed candidate is chosen: 2 coins with the text after the @, not the 1 coin of Other.
  EXPECT_THAT(product.Contents, ElementsAre(CatalogContent{coins, "x", 2}));
  EXPECT_THAT(product.InternalPrices, ElementsAre(CatalogInternalPrice{coins, {}, 5}));
  EXPECT_THAT(product.Metadata, ElementsAre(CatalogMetadata{"a", "b:c"}));
  EXPECT_EQ(ystra->Economy()->Purchase(product, 1, {}), std::nullopt);
}

TEST_F(Commerce, TheStoreReportsAPurchaseAgainUntilItIsCommittedOnce) {
  Sheets().AlwaysAnswer("Buy");
  // Nothing observes or commits this purchase, so the library must still hold it after the next
  // StartSdk.
  StartSdk().Store()->Purchase("com.fenlow.iap.pellarsolitaire.pricepoint0", {}, "mine");
  Pump();

  IStore& store = *StartSdk().Store();
  std::vector<StoreBasePurchase> observed;
  store.PurchaseObserved.Add(
      [&](const StoreBaseStatus&, const StoreBasePurchase& purchase) { observed.push_back(purchase); });
  store.GetPurchases({});
  Pump();
  ASSERT_EQ(observed.size(), 1u);
  EXPECT_EQ(observed[0].PurchaseUserData, "mine");

  std::vector<StoreBaseStatusCode> commits;
  // Both attempts use the same id. The first uses the purchase up, hence SUCCESS and then ERROR.
  for (int attempt = 0; attempt < 2; ++attempt) {
    store.Commit(*observed[0].CorvelTransactionId,
                 [&](const StoreBaseStatus& status, auto) { commits.push_back(status.Status); });
  }
  Pump();
  store.GetPurchases({});
  Pump();
  EXPECT_THAT(commits, ElementsAre(StoreBaseStatusCode::YSTRA_STORE_BASE_STATUS_CODE_SUCCESS,
                                   StoreBaseStatusCode::YSTRA_STORE_BASE_STATUS_CODE_ERROR));
  EXPECT_EQ(observed.size(), 1u);
}

// A child process makes transactions and writes the number of each that the library confirms, until it is killed.
class LongInventory : public Commerce {
 protected:
  static constexpr int itemCount = 3;
  // Fewer than the library's journal holds.
  static constexpr int32_t mostTransactionsInARound = 3000;

  // Answers the numbers read from the pipe, in order. The first one shows that the child is up and
  // transacting; only then does its lifetime begin. After the kill the loop goes on to drain what
  // is left in the pipe.
  std::vector<int32_t> TransactUntilKilled(int32_t round, std::chrono::microseconds lifetime) {
    int ends[2];
    EXPECT_EQ(pipe(ends), 0);
    const pid_t child = fork();
    if (child == 0) Transact(round, ends[1]);
    // The parent must give up its own writing end, or read would never report the end of the
    // stream once the child is dead.
    close(ends[1]);
    std::vector<int32_t> confirmed;
    for (int32_t number = 0; read(ends[0], &number, sizeof number) == sizeof number;) {
      confirmed.push_back(number);
      if (confirmed.size() > 1) continue;
      std::this_thread::sleep_for(lifetime);
      kill(child, SIGKILL);
    }
    close(ends[0]);
    waitpid(child, nullptr, 0);
    return confirmed;
  }

  // Answers the numbers of the round's transactions in the journal, and checks that they add up to the balances.
  std::vector<int32_t> Audit(int32_t round) {
    IInventory& inventory = *StartSdk().Inventory();
    std::vector<int32_t> booked;
    std::istringstream journal(Control().Command("inventory.journal"));
    for (int64_t item, delta, balance, type, number; journal >> item >> delta >> balance >> type >> number;) {
      // The journal also holds earlier rounds, whose changes are already in balances; adding them
      // again would count them twice.
      if (type != round) continue;
      booked.push_back(static_cast<int32_t>(number));
      balances[item] += delta;
      EXPECT_EQ(balance, balances[item]);
      EXPECT_GE(balance, 0);
    }
    for (const auto& [item, balance] : balances)
      EXPECT_EQ(inventory.GetBalance(inventory.GetItemHandle(item).ItemHandle).Balance, balance);
    // The next round forks this process and its child starts the library itself, so the library
    // must not be running here.
    StopSdk();
    return booked;
  }

 private:
  [[noreturn]] void Transact(int32_t round, int confirmations) {
    IInventory& inventory = *StartSdk().Inventory();
    base::Random random(round);
    for (int32_t number = 0; number < mostTransactionsInARound; ++number) {
      const InventoryItemHandle item = inventory.GetItemHandle(coins + random.Next(itemCount)).ItemHandle;
      // Audit reads these back from the journal as the number and the type, which is how it finds
      // the transactions of its round.
      const InventoryTrackingMetadata reason{.TransactionRef = std::to_string(number), .TransactionType = round};
      // The changes lean downwards, by about 10 on average, so balances stay low and refusals
      // occur. A refused change is not confirmed, which leaves gaps in the numbers.
      if (inventory.ChangeBalance(item, random.Next(-120, 100), reason).Status !=
          YSTRA_INVENTORY_OPERATION_STATUS_SUCCESSFUL)
        continue;
      if (write(confirmations, &number, sizeof number) != sizeof number) break;
    }
    // _exit skips the destructors and exit handlers that the child has copied from the test
    // process.
    _exit(0);
  }

  // Running sums by item id over the rounds so far. They hold only if Audit runs once for each
  // round.
  std::map<int64_t, int64_t> balances;
};

TEST_F(LongInventory, KeepsEveryConfirmedTransactionOnceThrough500Kills) {
  base::Random random(1);
  size_t total = 0;
  for (int32_t round = 1; round <= 500 && !HasFailure(); ++round) {
    const std::vector<int32_t> confirmed = TransactUntilKilled(round, std::chrono::microseconds(random.Next(4000)));
    std::vector<int32_t> booked = Audit(round);
    // The calls of back() below need at least one number.
    ASSERT_FALSE(confirmed.empty());
    // The kill may fall between a transaction and its confirmation.
    if (booked.size() == confirmed.size() + 1 && booked.back() > confirmed.back()) booked.pop_back();
    // Say that 0, 2, 5 were confirmed. Booked 0, 2, 5, 6 passes, since the 6 has been dropped.
    // Booked 0, 2 fails as a loss, and 0, 2, 5, 5 fails as a repeat, because its last number is
    // not greater than the last confirmed one.
    ASSERT_EQ(booked, confirmed) << "in round " << round;
    total += confirmed.size();
  }
  std::printf("%zu confirmed transactions\n", total);
}

}  // namespace
}  // namespace sdk
