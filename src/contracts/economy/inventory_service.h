#pragma once

#include <optional>

#include "base/handlers.h"
#include "contracts/services.h"
#include "framework/context/game_service.h"
#include "rules/economy/inventory.h"
#include "rules/economy/item_transaction_context.h"

namespace native {
enum class InventoryServerSyncResult : int32_t;
}

namespace economy {

// An item whose balances can be watched. Both events tell the new balance and the change.
class IInventoryItem : public rules::IInventoryItem {
 public:
  // The context is null for a change that came from the server.
  base::Handlers<uint32_t, int32_t, const rules::ItemTransactionContext*> RealBalanceUpdated;
  base::Handlers<uint32_t, int32_t> VisualizedBalanceUpdated;
};

// Every grant and every spending goes through this. Its items live as long as it does.
class IInventoryService : public rules::IInventory, public virtual framework::IGameService {
 public:
  base::Handlers<native::InventoryServerSyncResult> ServerSyncCompleted;
  // A real balance could not be changed, and is as it was.
  base::Handlers<rules::ItemType> ChangeRefused;

  IInventoryItem* GetItem(rules::ItemType itemType) override = 0;
  virtual void SyncServerInventory() = 0;
};

// A real balance has changed. Of a change from the server, neither the size nor the reason is told.
struct InventoryItemUpdatedEvent {
  rules::ItemType ItemType{};
  int64_t Delta = 0;
  std::optional<rules::ItemTransactionContext> TrackingData{};
};

}  // namespace economy

SERVICE_GETTER(Inventory, economy::IInventoryService)
