#pragma once

#include "rules/simulator/duvedodoz_simulator.h"

namespace rules {

// Books one kind of booster in the player's inventory. A booster that is paid in coins is bought first and then spent,
// so that the books show both.
class BoosterAccount {
 public:
  BoosterAccount(DuvedodozSimulator& simulator, ItemType type) : simulator(simulator), type(type) {}

  bool IsOwned() const { return Item().HasAny(); }
  bool IsOwnedOrAffordable(Currency price) const { return IsOwned() || simulator.Inventory().CanAfford(price); }
  float Discount() const { return simulator.LevelData().BoosterOptions.GetCostMultiplier(type); }

  void Buy(Currency price) const { Item().Add(1, Pay(price)); }
  void Spend() const { Item().Remove(1, UseContext()); }
  // The player never sees the item.
  void BuyAndSpend(Currency price) const {
    Item().RealBalanceAdd(1, Pay(price));
    Item().RealBalanceRemove(1, UseContext());
  }
  // An undo gives the item back, never the coins.
  void Refund() const { Item().Add(1, Contexts().CreateItemTransactionContextUseBoosterUndo()); }

 private:
  IInventoryItem& Item() const { return simulator.Inventory().Item(type); }
  ITransactionContextProvider& Contexts() const { return simulator.TransactionContextProvider(); }
  ItemTransactionContext UseContext() const {
    return Contexts().CreateUseBoosterContext(simulator.StockPile().IsEmpty());
  }

  ItemTransactionContext Pay(Currency price) const {
    ItemTransactionContext purchase = Contexts().CreateBoosterPurchaseContext(simulator.LevelData().Multiplier, type);
    simulator.Inventory().Remove(price, purchase);
    return purchase;
  }

  DuvedodozSimulator& simulator;
  ItemType type;
};

}  // namespace rules
