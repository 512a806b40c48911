/*
 * Pins down the economy's rules on rounding, mixed currencies, change events, 32-bit limits,
 * reservations and transaction references. Failing calls are mixed in with valid ones, and the
 * later checks show that a failure left the state alone.
 */
#include <gtest/gtest.h>

#include "rules/economy/currency_model.h"
#include "rules/economy/inventory_reservation_ticket.h"
#include "rules/events/simulator_events.h"
#include "rules/testing/test_services.h"

namespace rules {

namespace {

TEST(Currency, RoundsAsPricesMustAndNeverMixesKinds) {
  // Half of 5 is 2.5 and half of 7 is 3.5. Both go to the even neighbor, 2 and 4, which tells this
  // rule apart from rounding halves up.
  EXPECT_EQ(Currency(Coins{5}).WithAnIncreaseOf({-50}), Coins{2});
  EXPECT_EQ(Currency(Coins{7}).WithAnIncreaseOf({-50}), Coins{4});
  EXPECT_EQ(Currency(Coins{7}) * 0.5f, Coins{3});
  // Fails if the product is computed in double precision, which would be cut to 699.
  EXPECT_EQ(Currency(Coins{1000}) * 0.7f, Coins{700});
  EXPECT_THROW(Currency(Coins{1}) + Stars{1}, base::InvalidOperationError);
  EXPECT_THROW(std::ignore = Currency(Coins{1}) < Energy{1}, base::InvalidOperationError);
  EXPECT_EQ(GetCurrencyType(ItemType::Lightning), CurrencyType::Energy);
  EXPECT_THROW(GetCurrencyType(ItemType::WildCard), base::ArgumentOutOfRangeError);
}

TEST(CurrencyModel, AnnouncesOnlyChanges) {
  framework::EventBus bus;
  std::vector<std::pair<int64_t, int64_t>> changes;
  bus.Subscribe<CostOfUndoChangedEvent>(
      [&](const CostOfUndoChangedEvent& cost) { changes.emplace_back(cost.OldAmount, cost.NewAmount); });
  CurrencyModel<CostOfUndoChangedEvent> price(bus, Coins{10});
  price.SetAmount(10);
  price.SetCurrency(Coins{15});
  EXPECT_THROW(price.SetCurrency(Stars{1}), base::InvalidOperationError);
  // Three calls leave one event: the first sets the same amount, and the last throws.
  EXPECT_EQ(changes, (decltype(changes){{10, 15}}));
}

TEST(Inventory, AnAmountBeyond32BitsIsNeitherAffordableNorBooked) {
  TestInventory inventory;
  inventory.Add(Coins{100}, {});
  // Cut to 32 bits this would be 5, which the 100 coins could pay, so a missing range check would
  // show up here.
  const Coins huge{(int64_t{1} << 32) + 5};
  EXPECT_FALSE(inventory.CanAfford(huge));
  EXPECT_THROW(inventory.Remove(huge, {}), base::OverflowError);
  EXPECT_THROW(inventory.Add(huge, {}), base::OverflowError);
  EXPECT_THROW(inventory.SetBalance(huge, {}), base::OverflowError);
  EXPECT_THROW(inventory.Remove(Coins{-1}, {}), base::ArgumentError);
  EXPECT_EQ(inventory.GetCoinsRealBalance(), 100u);
}

TEST(InventoryReservationTicket, ShowsNoMoreThanItHolds) {
  TestInventory inventory;
  inventory.GetCoins().RealBalanceAdd(50, {});
  InventoryReservationTicket ticket(inventory, ItemType::Coins, 30);
  ticket.Release(20);
  // 10 of the 30 are left after the first release, so 11 is one too many. The refused call must
  // not move the shown balance from 20.
  EXPECT_THROW(ticket.Release(11), base::Error);
  EXPECT_EQ(inventory.GetCoins().VisualizedBalance(), 20u);
  ticket.ReleaseAll();
  // Releasing the rest brings the shown balance up to the full real one of 50, not just to the 30
  // reserved.
  EXPECT_EQ(inventory.GetCoins().VisualizedBalance(), 50u);
}

TEST(ItemTransactionContext, GetsItsOwnReferenceAndHandsOnAllButItsProduct) {
  const auto bought = ItemTransactionContext::Builder().GameFeature(5).ProductId("pack").Build();
  EXPECT_EQ(bought.TxnRef.size(), 47u);
  EXPECT_NE(bought.TxnRef, ItemTransactionContext::Empty().TxnRef);
  const auto copy = bought.NewBuilder().Build();
  EXPECT_EQ(std::tie(copy.TxnRef, copy.Feature), std::tie(bought.TxnRef, bought.Feature));
  // The reference and the feature pass to the copy, but the product has to be named anew.
  EXPECT_FALSE(copy.ProductId);
}

}  // namespace

}  // namespace rules
