/*
 * Brings up the inventory once the SDK is ready, and passes its news on to the event bus.
 * Initialize creates the manager, makes sure that coins and stars load, and then connects the
 * handlers; until then Manager throws.
 */
#include "economy/inventory/ystra_inventory_service.h"

#include "economy/inventory/simple_inventory_manager.h"
#include "sdk/ystra.h"

namespace economy {

base::Routine YstraInventoryService::Initialize() {
  co_yield needs.SdkReady();
  sdk::Ystra& ystra = *needs.sdk();
  manager = std::make_unique<SimpleInventoryManager>(Required(ystra.Inventory(), "Inventory"),
                                                     InventoryTrackingHandler(ystra.Tracking()));
  if (!manager->GetItem(rules::ItemType::Coins) || !manager->GetItem(rules::ItemType::Stars)) {
    // Leaves the member null, so that IsInitialized stays false after the failure.
    std::exchange(manager, nullptr)->Dispose();
    throw base::InvalidDataError("The inventory lacks coins or stars: see inventory_registry.txt.");
  }
  manager->ItemBalanceChanged.Add(base::Bind<&YstraInventoryService::OnBalanceChanged>(this));
  manager->ItemUpdatedFromServer.Add(base::Bind<&YstraInventoryService::OnUpdatedFromServer>(this));
  // Forwarded by reference, so that listeners may join this service's event before or after this
  // point.
  manager->ServerSyncCompleted.Add(std::cref(ServerSyncCompleted));
  manager->ChangeRefused.Add(std::cref(ChangeRefused));
}

void YstraInventoryService::Dispose() {
  if (manager) manager->Dispose();
}

ISimpleInventoryManager& YstraInventoryService::Manager() const {
  if (!manager) throw base::InvalidOperationError("The inventory is not initialized yet.");
  return *manager;
}

void YstraInventoryService::OnBalanceChanged(rules::ItemType type, uint32_t, int32_t delta,
                                             const rules::ItemTransactionContext* context) {
  // The context is copied into the event, because the pointer is good only during this call.
  bus.PublishToAll(InventoryItemUpdatedEvent{type, delta, context ? std::optional(*context) : std::nullopt});
}

void YstraInventoryService::OnUpdatedFromServer(rules::ItemType type, uint32_t, int32_t) {
  bus.PublishToAll(InventoryItemUpdatedEvent{type});
}

}  // namespace economy
