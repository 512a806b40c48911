/*
 * Keeps balances in memory and carries out each change at once, with no store or server behind it.
 * The manager creates an item when it is first asked for; the item reports its changes back to the
 * manager, and the service forwards the calls and the end of a sync.
 */
#include "economy/inventory/in_memory_inventory.h"

#include "base/errors.h"
#include "native/commerce/inventory.h"

namespace economy {
namespace {

using rules::ItemTransactionContext;

class InMemoryInventoryItem final : public ManagedItem {
 public:
  InMemoryInventoryItem(rules::ItemType type, ISimpleInventoryManager& manager, bool infiniteItems)
      : ManagedItem(type, 0), manager(manager), infiniteItems(infiniteItems) {}

  // Infinite items loosen only this check. The balance itself still falls and stops at 0.
  bool CanAfford(uint32_t amount) const override { return infiniteItems || ManagedItem::CanAfford(amount); }

  void ApplyDelta(int32_t delta, const ItemTransactionContext* context) override {
    RealBalanceApplyDelta(delta, context);
    SyncRealAndVisualizedBalance();
  }

  void RealBalanceApplyDelta(int32_t delta, const ItemTransactionContext* context) override {
    // A balance of 10 with a delta of -15 takes only 10 and ends at 0, not at a wrapped number.
    RealBalanceSetBalance(BalanceAfter(RealBalance(), AffordableDelta(RealBalance(), delta)), context);
  }

  void RealBalanceSetBalance(uint32_t newBalance, const ItemTransactionContext* context) override {
    // Worked out before the store, which overwrites the old balance.
    const int32_t delta = DeltaBetween(RealBalance(), newBalance);
    StoreRealBalance(newBalance, context);
    manager.ItemBalanceChanged(Type(), RealBalance(), delta, context);
  }

 private:
  ISimpleInventoryManager& manager;
  bool infiniteItems;
};

}  // namespace

IInventoryItem* InMemoryInventoryManager::GetItem(rules::ItemType type) {
  ThrowIfDisposed();
  auto& item = items[type];
  if (!item) item = std::make_unique<InMemoryInventoryItem>(type, *this, infiniteItems);
  return item.get();
}

void InMemoryInventoryManager::SyncServerInventory() {
  ThrowIfDisposed();
  // There is nothing to fetch, so the handlers run before this call returns and must be added
  // beforehand.
  ServerSyncCompleted(native::InventoryServerSyncResult::YSTRA_INVENTORY_SERVER_SYNC_RESULT_OK);
}

void InMemoryInventoryManager::SilenceItems() {
  for (auto& [type, item] : items) item->Silence();
}

void InMemoryInventoryManager::ThrowIfDisposed() const {
  if (disposed) throw base::ObjectDisposedError("InMemoryInventoryManager");
}

InMemoryInventoryService::InMemoryInventoryService(bool infiniteItems) : manager(infiniteItems) {
  manager.ServerSyncCompleted.Add([this](native::InventoryServerSyncResult result) { ServerSyncCompleted(result); });
}

void InMemoryInventoryService::Dispose() {
  // Disposing the manager only sets a flag and the items live on, so their handlers are dropped
  // here.
  manager.SilenceItems();
  manager.Dispose();
}

}  // namespace economy
