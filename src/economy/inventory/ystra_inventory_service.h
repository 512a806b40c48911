/*
 * Declares the service through which the game reaches its inventory. Calls for items and syncs
 * pass through Manager to the manager that Initialize creates, and changes come back through the
 * two private handlers, which publish them on the bus.
 */
#pragma once

#include <memory>

#include "contracts/economy/inventory_service.h"
#include "economy/inventory/inventory_manager.h"
#include "economy/prerequisites.h"

namespace economy {

// The inventory of the running game. It publishes an InventoryItemUpdatedEvent for every change.
class YstraInventoryService final : public IInventoryService, public virtual base::IDisposable {
 public:
  YstraInventoryService(Prerequisites needs, framework::IEventBus& bus) : needs(std::move(needs)), bus(bus) {}

  IInventoryItem* GetItem(rules::ItemType itemType) override { return Manager().GetItem(itemType); }
  void SyncServerInventory() override { Manager().SyncServerInventory(); }

  // Stays true after Dispose, which keeps the manager; calls to it then throw.
  bool IsInitialized() const override { return manager != nullptr; }
  base::Routine Initialize() override;
  void Dispose() override;

 private:
  ISimpleInventoryManager& Manager() const;
  void OnBalanceChanged(rules::ItemType type, uint32_t, int32_t delta, const rules::ItemTransactionContext* context);
  void OnUpdatedFromServer(rules::ItemType type, uint32_t, int32_t);

  Prerequisites needs;
  // Held by reference, so the bus must outlive this service.
  framework::IEventBus& bus;
  std::unique_ptr<ISimpleInventoryManager> manager;
};

}  // namespace economy
