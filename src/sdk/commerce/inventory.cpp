/*
 * Forwards balance reads and transactions to the native library and brings its notifications back
 * to the handlers of IInventory. A caller first turns an item id into a handle, then uses that
 * handle for the other calls about the item. The wrapper keeps the four subscriptions made in the
 * constructor, so the game only has to add its handlers.
 */
#include "sdk/commerce/inventory.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct Inventory final : Wrapper<IInventory, InventoryApi> {
  Inventory(const Needs& needs, const InventoryConfig& config) : Wrapper(needs, config) {
    // The handler lists go in by std::cref, because they are empty at this point and the routes
    // must see what is added after construction.
    Keep(Subscribe(Api::subscribe_to_item_update_and_notify, Api::unsubscribe_from_item_update, nullptr,
                   Route<0>("SubscribeToItemUpdateAndNotifyCallback", std::cref(ItemUpdated))));
    Keep(Subscribe(Api::subscribe_to_server_sync_completed, Api::unsubscribe_from_server_sync_completed, nullptr,
                   Route<1>("SubscribeToServerSyncCompletedCallback", std::cref(ServerSyncCompleted))));
    Keep(Subscribe(Api::subscribe_to_rejected_transaction, Api::unsubscribe_from_rejected_transaction, nullptr,
                   Route<2>("SubscribeToRejectedTransactionCallback", std::cref(TransactionRejected))));
    Keep(Subscribe(Api::subscribe_to_transaction_update, Api::unsubscribe_from_transaction_update, nullptr,
                   Route<3>("SubscribeToTransactionUpdateCallback", std::cref(TransactionUpdated))));
  }

  InventorySingleItemHandleResult GetItemHandle(int64_t itemId) override {
    return Call(Api::get_single_cardinality_item_handle, InventoryItemTypeIdSingle{itemId});
  }

  InventoryItemTypeIdResult GetItemTypeId(InventoryItemHandle item) override {
    return Call(Api::get_item_type_id, item);
  }
  InventoryBalanceResult GetBalance(InventoryItemHandle item) override { return Call(Api::get_balance, item); }

  // Replaces the balance, whatever it was, with any value that uint32_t can hold.
  InventoryCommitTransactionResult SetBalance(InventoryItemHandle item, uint32_t value,
                                              const Tracking& tracking) override {
    return Take(Api::set_balance_transaction, Api::free_transaction_result, item, value, tracking);
  }

  // Adds a signed amount to the balance. At a balance of 10, -11 is locally rejected, since it
  // would give -1; at UINT32_MAX, 1 is rejected as well.
  InventoryCommitTransactionResult ChangeBalance(InventoryItemHandle item, int32_t value,
                                                 const Tracking& tracking) override {
    return Take(Api::change_balance_transaction, Api::free_transaction_result, item, value, tracking);
  }

  bool SyncServerInventory() override { return Call(Api::sync_server_inventory); }
};

}  // namespace

std::unique_ptr<IInventory> MakeInventory(const Needs& needs, const InventoryConfig& config) {
  return std::make_unique<Inventory>(needs, config);
}

}  // namespace sdk
