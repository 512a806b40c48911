/*
 * Tests the item balances, the transaction contexts and the currency cache. Most tests launch the
 * game with 500 coins, change the purse or the server, let some steps pass and compare the trace
 * of what was told. The last two build the in-memory inventory and the cache directly, without a
 * launch.
 */
#include <fmt/core.h>

#include "economy/inventory/cache_service.h"
#include "economy/inventory/in_memory_inventory.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/testing/economy_fixture.h"
#include "framework/testing/assertions.h"

namespace economy {
namespace {

using rules::Coins;
using rules::ItemTransactionContext;
using rules::ItemType;
using sdk::Control;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Writes the changes of both balances as text in the order they come, such as "real 505 +5"; a
// change of nothing reads "+0". Take empties the list, so an expectation sees only what came since
// the last one. The handlers hold this object, so it must stay in place while the item can still
// tell of changes.
struct Trace {
  void Watch(IInventoryItem& item) {
    item.RealBalanceUpdated.Add([this](uint32_t balance, int32_t delta, auto) {
      lines.push_back(fmt::format("real {} {:+}", balance, delta));
    });
    item.VisualizedBalanceUpdated.Add(
        [this](uint32_t balance, int32_t delta) { lines.push_back(fmt::format("shown {} {:+}", balance, delta)); });
  }
  std::vector<std::string> Take() { return std::exchange(lines, {}); }

  std::vector<std::string> lines;
};

// The 500 coins are added, and a step passes, before anyone watches, so they don't turn up in the
// traces. An event without tracking data is written with type 0.
struct Inventory : EconomyTest {
  Inventory() {
    Launch();
    Purse().ApplyDelta(500, nullptr);
    Step();
    trace.Watch(Purse());
    context->Subscribe<InventoryItemUpdatedEvent>([this](const InventoryItemUpdatedEvent& event) {
      trace.lines.push_back(
          fmt::format("event {:+} {}", event.Delta, event.TrackingData ? event.TrackingData->TransactionType : 0));
    });
  }

  static IInventoryItem& Purse() { return *Services::Inventory().GetItem(ItemType::Coins); }

  // Credits the server alone; the game learns of it through the sync.
  void CreditOnServer(int amount) {
    Control().Command("inventory.credit", fmt::format("110001*{}", amount));
    Services::Inventory().SyncServerInventory();
  }

  Trace trace;
  const ItemTransactionContext reason = ItemTransactionContext::Empty();
};

// From 500 the purse goes to 505, then to 50, a loss of 455, then to 40. The plain reason is
// booked as 240000 for the gain and 240001 for the loss, while the type 300 set by the caller is
// kept.
TEST_F(Inventory, AChangeIsToldOnceAndBookedByItsSign) {
  Purse().Add(5, reason);
  Purse().SetBalance(50, &reason);
  Purse().Remove(10, reason.NewBuilder().TransactionType(300).Build());
  Step(2);
  EXPECT_THAT(trace.Take(),
              ElementsAre("real 505 +5", "event +5 240000", "shown 505 +5", "real 50 -455", "event -455 240001",
                          "shown 50 -455", "real 40 -10", "event -10 300", "shown 40 -10"));
  EXPECT_THAT(Control().Command("inventory.journal"), HasSubstr("110001 -455 50 240001 " + reason.TxnRef));
  // A second launch must find the same 40 coins.
  Launch();
  EXPECT_EQ(Balance(), 40u);
}

// After +5, -5 and a real +7 the real balance is 507 and the shown one still 500. The late echoes
// must change neither. The credit of 50 then makes the real one 557, and the shown one catches up
// by 57.
TEST_F(Inventory, AChangeFromTheServerShowsAndEchoesNeverDo) {
  Control().Inject("inventory.change_balance_transaction", {.slowFrames = 3});
  Purse().Add(5, reason);
  Purse().Remove(5, reason);
  Purse().RealBalanceAdd(7, reason);
  trace.Take();
  Step(5);
  EXPECT_THAT(trace.Take(), IsEmpty());
  CreditOnServer(50);
  Step(2);
  EXPECT_THAT(trace.Take(), ElementsAre("real 557 +50", "shown 557 +57", "event +0 0"));
}

// Each round adds 5 + 2 locally and 100 on the server, so the balance should be 607, 714 and 821.
// The local changes are taken out of the trace first, which leaves only the +100 to be told,
// whatever happened to the echo.
TEST_F(Inventory, EchoesThatAreLateLostOrRepeatedHideNoChangeFromTheServerAndFakeNone) {
  uint32_t expected = 500;
  for (native::Fault fault : {native::Fault{.slowFrames = 4}, {.slowFrames = 4, .twice = true}, {.silent = true}}) {
    fault.times = 1;
    Control().Inject("inventory.change_balance_transaction", fault);
    Purse().Add(5, reason);
    Purse().Add(2, reason);
    CreditOnServer(100);
    trace.Take();
    Step(10);
    expected += 107;
    EXPECT_THAT(trace.Take(), ElementsAre(fmt::format("real {} +100", expected), HasSubstr("shown"), "event +0 0"));
  }
}

// Both changes must count although the echo is the later one: 500 + 5 + 100 = 605.
TEST_F(Inventory, AChangeFromTheServerThatOvertakesAnEchoShowsAfterIt) {
  Control().Inject("inventory.change_balance_transaction", {.slowFrames = 4});
  Purse().Add(5, reason);
  CreditOnServer(100);
  Step(10);
  EXPECT_EQ(Purse().VisualizedBalance(), 605u);
}

// The handler adds 1 while the change to 510 is still being told. The result of 511 doesn't set it
// off again, and the credit brings 611.
TEST_F(Inventory, ATransactionMadeByAHandlerKeepsTheEchoesInOrder) {
  Purse().RealBalanceUpdated.Add([this](uint32_t balance, int32_t, auto) {
    if (balance == 510) Purse().Add(1, reason);
  });
  Purse().Add(10, reason);
  CreditOnServer(100);
  Step(2);
  EXPECT_EQ(Balance(), 611u);
}

// The read fails once, yet the 5 is added to the known 500 rather than to 0.
TEST_F(Inventory, AFailedReadCountsFromTheLastKnownBalance) {
  Control().Inject("inventory.get_balance", {.fails = true, .times = 1});
  Purse().Add(5, reason);
  EXPECT_EQ(Purse().VisualizedBalance(), 505u);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("GetBalanceFailed item=Coins operation=ApplyDelta")));
  CreditOnServer(1);
  Step(2);
  EXPECT_EQ(Balance(), 506u);
}

// The refused Remove changes no real balance but sets the shown one back from 7 to 500, hence
// +493. RealBalanceRemove instead takes the 500 that are there and goes to 0. Both leave an error.
TEST_F(Inventory, NobodySpendsMoreThanThereIs) {
  Purse().VisualizedBalanceSetBalance(7);
  trace.Take();
  Purse().Remove(501, reason);
  EXPECT_THAT(trace.Take(), ElementsAre("shown 500 +493"));
  EXPECT_THAT(sdk::CallsTo("track_event").back().arguments[0],
              HasSubstr("YSTRA_INVENTORY_OPERATION_STATUS_LOCALLY_REJECTED"));
  Purse().RealBalanceRemove(501, reason);
  EXPECT_THAT(trace.Take(), ElementsAre("real 0 -500", "event -500 240001"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("ChangeBalanceFailed item=Coins delta=-501 previous=500"),
                                        HasSubstr("InsufficientBalance")));
}

TEST_F(Inventory, EveryItemCanBeHadAndAnUnknownOneIsReportedOnce) {
  for (ItemType type : base::ValuesOf<ItemType>()) EXPECT_TRUE(Services::Inventory().GetItem(type));
  EXPECT_FALSE(Services::Inventory().GetItem(ItemType{5}));
  EXPECT_FALSE(Services::Inventory().GetItem(ItemType{5}));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("GetHandleFailed item=5")));
}

TEST_F(Inventory, ContextsCarryTheDetailsOfTheBooks) {
  const ItemTransactionContext bought = TransactionContextProvider(9).CreateBoosterPurchaseContext(2, ItemType::Undo);
  EXPECT_EQ(bought.Details, R"({"multiplier":2,"discount":1.0})");
  EXPECT_EQ(bought.FeatureDetails, "Undo");
  EXPECT_EQ(bought.Progression, "30");
  // The level reward is what the other parts leave of the 500: 500 - 100 - 150 - 50 = 200.
  const EndLevelTransactionContext round{9, 12, 2, 500, 100, 150, 50};
  EXPECT_EQ(
      round.CreateCoinsRewardDetails(),
      R"({"levelreward": 200, "streakreward": 100, "cardcollectreward": 150, "unusedcardsreward": 50, "adreward": 0, "multiplier": 2})");
}

// Taking 15 from 10 is told as -10, and a delta of 0 is told too. With infinite items 1000 can be
// afforded at a balance of 0, while a default inventory can't afford 1.
TEST(InMemoryInventory, StopsAtZeroAndAlwaysTells) {
  InMemoryInventoryService inventory(true);
  IInventoryItem& coins = *inventory.GetItem(ItemType::Coins);
  coins.SetBalance(10, nullptr);
  Trace trace;
  trace.Watch(coins);
  coins.ApplyDelta(-15, nullptr);
  coins.ApplyDelta(0, nullptr);
  EXPECT_THAT(trace.Take(), ElementsAre("real 0 -10", "shown 0 -10", "real 0 +0", "shown 0 +0"));
  EXPECT_TRUE(coins.CanAfford(1000));
  EXPECT_FALSE(InMemoryInventoryService().CanAfford(Coins{1}));
  inventory.Dispose();
  EXPECT_THROW(inventory.GetItem(ItemType::Coins), base::ObjectDisposedError);
}

// The refused withdrawal of 31 from 30 publishes nothing and leaves the last delta at -10.
// Clearing publishes the same amount as old and new, 30 and 30 or 0 and 0, and the next deposit
// starts from 0.
TEST(CurrencyCache, PublishesEveryChangeAndRefusesAnOverdraft) {
  framework::EventBus bus;
  std::vector<std::pair<int64_t, int64_t>> changes;
  bus.Subscribe<rules::CacheChangedEvent>(
      [&](const auto& event) { changes.emplace_back(event.OldBalance.Amount(), event.NewBalance.Amount()); });
  CacheService cache(bus);
  cache.Deposit(Coins{40});
  cache.Withdraw(Coins{10});
  EXPECT_FAILS(cache.Withdraw(Coins{31}), base::InvalidOperationError,
               "Cannot afford to withdraw: 31 Coins; Current balance = 30 Coins");
  EXPECT_THROW(cache.Deposit(Coins{-1}), base::ArgumentError);
  EXPECT_EQ(cache.GetCacheLastDelta(rules::CurrencyType::Coins).Amount(), -10);
  cache.ClearCaches();
  cache.Deposit(Coins{5});
  cache.ClearCache(rules::CurrencyType::Coins);
  EXPECT_EQ(changes, (decltype(changes){{0, 40}, {40, 30}, {30, 30}, {0, 5}, {0, 0}}));
}

}  // namespace
}  // namespace economy
