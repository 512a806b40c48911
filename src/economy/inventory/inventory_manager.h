#pragma once

#include "contracts/economy/inventory_service.h"

namespace economy {

// Keeps one item for each type that was asked for.
class ISimpleInventoryManager : public virtual base::IDisposable {
 public:
  base::Handlers<native::InventoryServerSyncResult> ServerSyncCompleted;
  // Both tell the item, its new balance and the change.
  base::Handlers<rules::ItemType, uint32_t, int32_t> ItemUpdatedFromServer;
  base::Handlers<rules::ItemType, uint32_t, int32_t, const rules::ItemTransactionContext*> ItemBalanceChanged;
  base::Handlers<rules::ItemType> ChangeRefused;

  // Null when the type could not be loaded.
  virtual IInventoryItem* GetItem(rules::ItemType type) = 0;
  virtual void SyncServerInventory() = 0;
};

// The two balances of an item; where the real one is kept is left to the class below.
class ManagedItem : public IInventoryItem {
 public:
  ManagedItem(rules::ItemType type, uint32_t balance) : type(type), realBalance(balance), visualizedBalance(balance) {}

  rules::ItemType Type() const override { return type; }
  uint32_t RealBalance() const override { return realBalance; }
  uint32_t VisualizedBalance() const override { return visualizedBalance; }
  bool CanAfford(uint32_t amount) const override { return realBalance >= amount; }

  void SetBalance(uint32_t newBalance, const rules::ItemTransactionContext* context) override;
  void SyncRealAndVisualizedBalance() override { VisualizedBalanceSetBalance(realBalance); }
  void VisualizedBalanceApplyDelta(int32_t delta) override;
  void VisualizedBalanceSetBalance(uint32_t newBalance) override;

  // Nobody hears of this item any more.
  void Silence();

 protected:
  void StoreRealBalance(uint32_t newBalance, const rules::ItemTransactionContext* context);

 private:
  void StoreVisualizedBalance(uint32_t newBalance);

  rules::ItemType type;
  uint32_t realBalance;
  uint32_t visualizedBalance;
};

// Balances wrap around in 32 bits.
inline uint32_t BalanceAfter(uint32_t balance, int32_t delta) {
  return balance + static_cast<uint32_t>(delta);
}
inline int32_t DeltaBetween(uint32_t before, uint32_t after) {
  return static_cast<int32_t>(after - before);
}

// The delta, but taking no more than there is.
inline int32_t AffordableDelta(uint32_t balance, int32_t delta) {
  return int64_t{balance} + delta < 0 ? DeltaBetween(balance, 0) : delta;
}

}  // namespace economy
