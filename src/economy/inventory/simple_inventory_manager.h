#pragma once

#include <map>
#include <memory>

#include "economy/inventory/inventory_manager.h"
#include "economy/inventory/inventory_tracking_handler.h"

namespace sdk {
struct IInventory;
}

namespace economy {

native::InventoryTrackingMetadata ToInventoryTrackingMetadata(const rules::ItemTransactionContext& context);

// Mirrors the balances of the SDK's inventory, and tells the echoes of its own transactions from the server's changes.
// What the library refuses is reported and changes nothing. A transaction whose type is unset or client-side is booked
// as a reward or a spending, by its sign.
class SimpleInventoryManager final : public ISimpleInventoryManager {
 public:
  SimpleInventoryManager(sdk::IInventory& inventory, InventoryTrackingHandler reports);
  ~SimpleInventoryManager() override;

  IInventoryItem* GetItem(rules::ItemType type) override;
  void SyncServerInventory() override;
  void Dispose() override;

 private:
  class Item;

  std::unique_ptr<Item> Load(rules::ItemType type);
  void OnItemUpdated(const std::vector<native::InventoryItemUpdates>& allUpdates);
  void ThrowIfDisposed() const;

  sdk::IInventory& inventory;
  InventoryTrackingHandler reports;
  // Null for a type that failed to load; it is not tried again.
  std::map<rules::ItemType, std::unique_ptr<Item>> items;
  base::Subscription itemUpdates;
  base::Subscription serverSyncs;
  bool disposed = false;
};

}  // namespace economy
