#include <set>

#include "base/text.h"
#include "stand_ins/sdk/commerce/ledger.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

using enum InventoryOperationStatus;
using enum InventoryServerSyncResult;

// A registry has a number or a range FIRST-LAST on each line; other lines are comments.
std::set<int64_t> ParseRegistry(const std::string& text) {
  std::set<int64_t> items;
  for (const std::string& line : base::Split(text, '\n')) {
    const std::vector<std::string> bounds = base::Split(line, '-');
    const auto first = base::ParseInt32(bounds.front());
    const auto last = base::ParseInt32(bounds.back());
    if (!first || !last) continue;
    for (int64_t item = *first; item <= *last; ++item) items.insert(item);
  }
  return items;
}

InventoryItemHandle HandleOf(int64_t item) {
  return {reinterpret_cast<Pointer>(item)};
}

int64_t ItemOf(InventoryItemHandle handle) {
  return reinterpret_cast<int64_t>(handle.Handle);
}

// Commands: "credit" has the server hold a list of ITEM*AMOUNT for the next sync; "journal" answers the journal,
// and "statement" its entries after a number.
class Inventory : public Module {
 public:
  using Api = InventoryApi;

  void Start(const InventoryConfig& config) {
    const auto registryFile = world->folders.gameAssets / config.InventoryRegistryFilePath.value_or("");
    registry = ParseRegistry(ReadTextFile(registryFile).value_or(""));
    // The game asks for a sync only once for each gift, and that one may have failed.
    if (!world->IsOffline()) ledger.CollectFromServer();
    restoring = world->DeviceAccount().restored.Subscribe([this] {
      for (int64_t item : ledger.Items()) TellBalance(item, ledger.Balance(item));
    });
    ServeQueries();
    ServeTransactions();
    ServeSubscriptions();
    Serve(Api::sync_server_inventory, [this] {
      syncListeners.Notify(SyncWithServer());
      return true;
    });
    AddCommand("credit", [this](const std::string& list) {
      ledger.CreditOnServer(Quantity::ParseList(list));
      return "";
    });
    AddCommand("journal", [this](const std::string&) { return ledger.Journal(); });
    AddCommand("statement",
               [this](const std::string& after) { return ledger.Statement(base::ParseInt64(after).value_or(0)); });
  }

 private:
  void ServeQueries() {
    Serve(Api::get_single_cardinality_item_handle,
          [this](InventoryItemTypeIdSingle id) -> InventorySingleItemHandleResult {
            if (registry.empty() || Failing()) return {YSTRA_INVENTORY_OPERATION_STATUS_ITEM_REGISTRY_INVALID};
            if (!registry.contains(id.ItemId)) return {YSTRA_INVENTORY_OPERATION_STATUS_ITEM_TYPE_ID_NOT_FOUND};
            return {YSTRA_INVENTORY_OPERATION_STATUS_SUCCESSFUL, HandleOf(id.ItemId)};
          });
    Serve(Api::get_item_type_id, [this](InventoryItemHandle handle) {
      return WithItem<InventoryItemTypeIdResult>(handle,
                                                 [](int64_t item) { return InventoryItemTypeIdResult{{}, item}; });
    });
    Serve(Api::get_balance, [this](InventoryItemHandle handle) {
      return WithItem<InventoryBalanceResult>(
          handle, [this](int64_t item) { return InventoryBalanceResult{{}, ledger.Balance(item)}; });
    });
  }

  void ServeTransactions() {
    using Result = InventoryCommitTransactionResult;
    Serve(Api::change_balance_transaction,
          [this](InventoryItemHandle handle, int32_t delta, const Api::Tracking& reason) {
            return WithItem<Result>(handle, [&](int64_t item) { return Transact(item, delta, reason); });
          });
    Serve(Api::set_balance_transaction,
          [this](InventoryItemHandle handle, uint32_t value, const Api::Tracking& reason) {
            return WithItem<Result>(
                handle, [&](int64_t item) { return Transact(item, int64_t{value} - ledger.Balance(item), reason); });
          });
    ServeRelease(Api::free_transaction_result);
  }

  void ServeSubscriptions() {
    Serve(Api::subscribe_to_item_update_and_notify, [this](auto listener) { return itemListeners.Add(listener); });
    Serve(Api::unsubscribe_from_item_update, [this](int64_t handle) { itemListeners.Remove(handle); });
    Serve(Api::subscribe_to_server_sync_completed, [this](auto listener) { return syncListeners.Add(listener); });
    Serve(Api::unsubscribe_from_server_sync_completed, [this](int64_t handle) { syncListeners.Remove(handle); });
    // Our server takes every transaction as it is, so there is nothing to tell these two.
    Serve(Api::subscribe_to_rejected_transaction, [](auto) { return NewHandle(); });
    Serve(Api::subscribe_to_transaction_update, [](auto) { return NewHandle(); });
    Accept(Api::unsubscribe_from_rejected_transaction);
    Accept(Api::unsubscribe_from_transaction_update);
  }

  // A result of all zeros would mean success, so a failing disk must not leave this as an error.
  template <class Result, class Work>
  Result WithItem(InventoryItemHandle handle, Work work) {
    if (!registry.contains(ItemOf(handle))) return {YSTRA_INVENTORY_OPERATION_STATUS_INVALID_ITEM_HANDLE};
    try {
      if (!Failing()) return work(ItemOf(handle));
    } catch (const base::IoError&) {
      base::ReportError(std::current_exception());
    }
    return {YSTRA_INVENTORY_OPERATION_STATUS_LOCALLY_REJECTED};
  }

  InventoryCommitTransactionResult Transact(int64_t item, int64_t delta, const Api::Tracking& reason) {
    const int64_t balance = ledger.Balance(item) + delta;
    const auto number = ledger.Change(item, delta, reason.value_or(InventoryTrackingMetadata()));
    if (!number) return {YSTRA_INVENTORY_OPERATION_STATUS_LOCALLY_REJECTED};
    TellBalance(item, static_cast<uint32_t>(balance));
    return {YSTRA_INVENTORY_OPERATION_STATUS_SUCCESSFUL, std::to_string(*number)};
  }

  InventoryServerSyncResult SyncWithServer() {
    if (Failing() || world->IsOffline()) return YSTRA_INVENTORY_SERVER_SYNC_RESULT_SERVER_FAILURE;
    if (!world->session.IsValid()) return YSTRA_INVENTORY_SERVER_SYNC_RESULT_INVALID_SESSION_KEY;
    for (int64_t item : ledger.CollectFromServer()) TellBalance(item, ledger.Balance(item));
    return YSTRA_INVENTORY_SERVER_SYNC_RESULT_OK;
  }

  void TellBalance(int64_t item, uint32_t balance) {
    const InventoryItemUpdate update{InventoryBalanceUpdate{balance}};
    itemListeners.Notify(std::vector<InventoryItemUpdates>{{HandleOf(item), {update}}});
  }

  Ledger ledger{*world};
  base::Subscription restoring;
  std::set<int64_t> registry;
  Subscribers<Api::OnItemsUpdated> itemListeners{*this};
  Subscribers<Api::OnSynced> syncListeners{*this};
};

}  // namespace

EXPORT_MODULE(Inventory, inventory)

}  // namespace stand_ins
