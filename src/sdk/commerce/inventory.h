#pragma once

#include "base/handlers.h"
#include "native/commerce/inventory.h"
#include "sdk/ystra_module.h"

namespace sdk {

// The balances that the library keeps. A transaction that succeeded is echoed once by ItemUpdated, after the call.
struct IInventory : public virtual IYstraModule {
  using Tracking = std::optional<InventoryTrackingMetadata>;

  base::Handlers<const std::vector<InventoryItemUpdates>&> ItemUpdated;
  base::Handlers<InventoryServerSyncResult> ServerSyncCompleted;
  base::Handlers<const std::optional<InventoryRejectedTransactionNotification>&> TransactionRejected;
  base::Handlers<const std::vector<InventoryTransactionUpdate>&> TransactionUpdated;

  // A handle is good for as long as the module lives.
  virtual InventorySingleItemHandleResult GetItemHandle(int64_t itemId) = 0;
  virtual InventoryItemTypeIdResult GetItemTypeId(InventoryItemHandle itemHandle) = 0;
  virtual InventoryBalanceResult GetBalance(InventoryItemHandle itemHandle) = 0;
  virtual InventoryCommitTransactionResult SetBalance(InventoryItemHandle itemHandle, uint32_t value,
                                                      const Tracking& trackingData) = 0;
  virtual InventoryCommitTransactionResult ChangeBalance(InventoryItemHandle itemHandle, int32_t value,
                                                         const Tracking& trackingData) = 0;
  virtual bool SyncServerInventory() = 0;
};

std::unique_ptr<IInventory> MakeInventory(const Needs& needs, const InventoryConfig& config);

}  // namespace sdk
