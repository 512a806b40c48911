#pragma once

#include <map>
#include <memory>

#include "economy/inventory/inventory_manager.h"

namespace economy {

// Balances that start at 0 and vanish with the manager. Spending stops at 0, and every call raises its events, even
// one that changes nothing. With infinite items everything can be afforded.
class InMemoryInventoryManager final : public ISimpleInventoryManager {
 public:
  explicit InMemoryInventoryManager(bool infiniteItems) : infiniteItems(infiniteItems) {}

  IInventoryItem* GetItem(rules::ItemType type) override;
  void SyncServerInventory() override;
  void Dispose() override { disposed = true; }

  void SilenceItems();

 private:
  void ThrowIfDisposed() const;

  bool infiniteItems;
  bool disposed = false;
  std::map<rules::ItemType, std::unique_ptr<ManagedItem>> items;
};

// The inventory of the solver and of tests. It needs no context and publishes nothing.
class InMemoryInventoryService final : public IInventoryService, public virtual base::IDisposable {
 public:
  explicit InMemoryInventoryService(bool infiniteItems = false);

  IInventoryItem* GetItem(rules::ItemType itemType) override { return manager.GetItem(itemType); }
  void SyncServerInventory() override { manager.SyncServerInventory(); }
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { co_return; }
  void Dispose() override;

 private:
  InMemoryInventoryManager manager;
};

}  // namespace economy
