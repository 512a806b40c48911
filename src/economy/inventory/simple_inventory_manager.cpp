/*
 * Keeps a copy of the library's item balances, and writes changes to the library before the copy.
 * GetItem loads an item on first use. A change runs through Change or RealBalanceSetBalance into
 * Transact, which notes the balance it expects to be echoed, and on success into Book, which
 * updates the copy and raises ItemBalanceChanged. Notifications come the other way, through
 * OnItemUpdated into OnNotified, where noted echoes are crossed off so that an item's own
 * transactions are not taken for the server's. After Dispose, lookups and writes to the library
 * throw.
 */
#include "economy/inventory/simple_inventory_manager.h"

#include <algorithm>
#include <deque>

#include "base/errors.h"
#include "base/numbers.h"
#include "contracts/economy/game_feature.h"
#include "engine/platform/app.h"
#include "framework/persistence/disk_reserve.h"
#include "sdk/commerce/inventory.h"

namespace economy {
namespace {

using rules::ItemTransactionContext;

bool Succeeded(const auto& result) {
  return result.Status == native::InventoryOperationStatus::YSTRA_INVENTORY_OPERATION_STATUS_SUCCESSFUL;
}

// A caller's context with its transaction type settled, in the game's form and in the library's.
struct Reason {
  // Unset with a delta of -5 becomes ClientSideSpend, and so does ClientSideReward with -5; a
  // delta of 0 counts as a reward. Other types pass unchanged. Without a context both fields keep
  // their defaults.
  Reason(const ItemTransactionContext* given, int32_t delta) {
    if (!given) return;
    context = *given;
    using enum TransactionType;
    const auto type = static_cast<TransactionType>(given->TransactionType);
    if (type == Unset || type == ClientSideReward || type == ClientSideSpend) {
      context->TransactionType = static_cast<int32_t>(delta < 0 ? ClientSideSpend : ClientSideReward);
    }
    metadata = ToInventoryTrackingMetadata(*context);
  }

  // Points into this object, which lives no longer than the change it explains. A handler that
  // wants to keep the context must copy it.
  const ItemTransactionContext* Context() const { return context ? &*context : nullptr; }

  std::optional<ItemTransactionContext> context;
  sdk::IInventory::Tracking metadata;
};

}  // namespace

native::InventoryTrackingMetadata ToInventoryTrackingMetadata(const ItemTransactionContext& context) {
  return {.Details = context.Details,
          .TransactionRef = context.TxnRef,
          .TransactionType = context.TransactionType,
          .GameFeatureId = context.Feature,
          .GameFeatureDetails = context.FeatureDetails,
          .Progression = context.Progression,
          .GameRoundId = context.GameRoundId,
          .ProductId = context.ProductId,
          .ProductVersionId = context.ProductVersionId,
          .ProductResolveIdHash = context.ProductResolveIdHash,
          .BuildString = engine::App::Version()};
}

class SimpleInventoryManager::Item final : public ManagedItem {
 public:
  Item(rules::ItemType type, uint32_t balance, SimpleInventoryManager& manager, native::InventoryItemHandle handle)
      : ManagedItem(type, balance), manager(manager), handle(handle) {}

  void ApplyDelta(int32_t delta, const ItemTransactionContext* context) override {
    Change(delta, Reason(context, delta));
    SyncRealAndVisualizedBalance();
  }

  void RealBalanceApplyDelta(int32_t delta, const ItemTransactionContext* context) override {
    if (delta == 0) return manager.reports.OnDeltaIsZero(Type(), false);
    const int32_t affordable = AffordableDelta(RealBalance(), delta);
    if (affordable != delta) manager.reports.OnInsufficientBalance(Type(), RealBalance(), delta);
    // The Reason takes the requested delta, not the affordable one: a spend of 50 that is cut down
    // to 0 would otherwise be booked as a reward.
    Change(affordable, Reason(context, delta));
  }

  void RealBalanceSetBalance(uint32_t newBalance, const ItemTransactionContext* context) override {
    // The sign comes from the mirrored balance, since the library has not been read yet, but the
    // booked delta comes from the library's own. With 40 mirrored, 45 in the library and 60 to
    // set, 20 settles the type and 15 is booked.
    const Reason reason(context, DeltaBetween(RealBalance(), newBalance));
    const uint32_t previous = ReadBalance("UpdateItem", reason).value_or(0);
    const auto result =
        Transact(newBalance, [&] { return manager.inventory.SetBalance(handle, newBalance, reason.metadata); });
    if (!Succeeded(result)) {
      manager.reports.OnSetBalanceFailed(Type(), newBalance, previous, result.Status, reason.metadata);
      return manager.ChangeRefused(Type());
    }
    Book(newBalance, DeltaBetween(previous, newBalance), reason);
  }

  void VisualizedBalanceApplyDelta(int32_t delta) override {
    if (delta == 0) return manager.reports.OnDeltaIsZero(Type(), true);
    ManagedItem::VisualizedBalanceApplyDelta(delta);
  }

  void VisualizedBalanceSetBalance(uint32_t newBalance) override {
    if (newBalance != VisualizedBalance()) ManagedItem::VisualizedBalanceSetBalance(newBalance);
  }

  // While transactions of our own wait for their echoes, the balances that they left are newer than this one. After
  // that the library is asked: a notification may be late or a repetition, or have come while the echoes were awaited.
  void OnNotified(uint32_t notifiedBalance) {
    // From 100, spends of 10 and 20 leave 90 and 70 awaited. An echo of 90 removes the first, and
    // the newer 70 stays in place; an echo of 70 removes both, and the library is read. A server
    // change that arrives in between is passed over, and shows up in the read after the last echo.
    StopAwaitingUpTo(notifiedBalance);
    if (!awaitedEchoes.empty()) return;
    const auto read = manager.inventory.GetBalance(handle);
    const uint32_t balance = Succeeded(read) ? read.Balance : notifiedBalance;
    if (balance == RealBalance()) return;
    const int32_t delta = DeltaBetween(RealBalance(), balance);
    manager.reports.OnItemUpdatedFromServer(Type(), balance);
    StoreRealBalance(balance, nullptr);
    SyncRealAndVisualizedBalance();
    manager.ItemUpdatedFromServer(Type(), balance, delta);
  }

 private:
  // An echo that a later one has overtaken may never come.
  void StopAwaitingUpTo(uint32_t echo) {
    const auto found = std::ranges::find(awaitedEchoes, echo);
    if (found != awaitedEchoes.end()) awaitedEchoes.erase(awaitedEchoes.begin(), found + 1);
  }

  // Throws after disposal, which stops writes through item pointers that callers still hold.
  std::optional<uint32_t> ReadBalance(const std::string& operation, const Reason& reason) const {
    manager.ThrowIfDisposed();
    const auto result = manager.inventory.GetBalance(handle);
    if (Succeeded(result)) return result.Balance;
    manager.reports.OnGetBalanceFailed(Type(), operation, result.Status, reason.metadata);
    return std::nullopt;
  }

  // Starts from the library's balance, as that is what the echo will be based on; the copy stands
  // in when the read fails. From 100, a delta of -30 awaits 70, sends -30 and books 70.
  void Change(int32_t delta, const Reason& reason) {
    const uint32_t previous = ReadBalance("ApplyDelta", reason).value_or(RealBalance());
    const uint32_t balance = BalanceAfter(previous, delta);
    const auto result =
        Transact(balance, [&] { return manager.inventory.ChangeBalance(handle, delta, reason.metadata); });
    if (!Succeeded(result)) {
      manager.reports.OnChangeBalanceFailed(Type(), delta, previous, result.Status, reason.metadata);
      return manager.ChangeRefused(Type());
    }
    Book(balance, delta, reason);
  }

  // The echo is awaited before anybody hears of the change: a handler may make the next transaction.
  template <class Transaction>
  native::InventoryCommitTransactionResult Transact(uint32_t expectedBalance, Transaction transaction) {
    awaitedEchoes.push_back(expectedBalance);
    auto result = transaction();
    if (!Succeeded(result) && framework::DiskReserve::MakeRoom()) result = transaction();
    // Nothing was committed, so no echo will come. An entry left behind would make OnNotified pass
    // over later notifications.
    if (!Succeeded(result)) awaitedEchoes.pop_back();
    return result;
  }

  void Book(uint32_t balance, int32_t delta, const Reason& reason) {
    if (balance != RealBalance()) StoreRealBalance(balance, reason.Context());
    manager.ItemBalanceChanged(Type(), balance, delta, reason.Context());
  }

  SimpleInventoryManager& manager;
  native::InventoryItemHandle handle;
  std::deque<uint32_t> awaitedEchoes;
};

// ServerSyncCompleted goes in by reference, so that handlers added to it after construction are
// reached too. The items are declared before the subscriptions and are therefore destroyed after
// them.
SimpleInventoryManager::SimpleInventoryManager(sdk::IInventory& inventory, InventoryTrackingHandler reports)
    : inventory(inventory),
      reports(std::move(reports)),
      itemUpdates(inventory.ItemUpdated.Subscribe(base::Bind<&SimpleInventoryManager::OnItemUpdated>(this))),
      serverSyncs(inventory.ServerSyncCompleted.Subscribe(std::cref(ServerSyncCompleted))) {}

SimpleInventoryManager::~SimpleInventoryManager() = default;

IInventoryItem* SimpleInventoryManager::GetItem(rules::ItemType type) {
  ThrowIfDisposed();
  if (!items.contains(type)) items[type] = Load(type);
  return items[type].get();
}

void SimpleInventoryManager::SyncServerInventory() {
  ThrowIfDisposed();
  inventory.SyncServerInventory();
}

// Items are silenced but not freed, since callers may still hold pointers to them.
void SimpleInventoryManager::Dispose() {
  disposed = true;
  itemUpdates.Dispose();
  serverSyncs.Dispose();
  for (auto& [type, item] : items) {
    if (item) item->Silence();
  }
}

std::unique_ptr<SimpleInventoryManager::Item> SimpleInventoryManager::Load(rules::ItemType type) {
  const auto found = inventory.GetItemHandle(static_cast<int64_t>(type));
  if (!Succeeded(found)) {
    reports.OnGetHandleFailed(type, "Load", found.Status);
    return nullptr;
  }
  const auto read = inventory.GetBalance(found.ItemHandle);
  if (!Succeeded(read)) {
    reports.OnGetBalanceFailed(type, "Load", read.Status, {});
    return nullptr;
  }
  return std::make_unique<Item>(type, read.Balance, *this, found.ItemHandle);
}

void SimpleInventoryManager::OnItemUpdated(const std::vector<native::InventoryItemUpdates>& allUpdates) {
  for (const auto& [handle, updates] : allUpdates) {
    if (updates.empty() || !updates.front().NewBalance) continue;
    // Uses find so that a type nobody has asked for is not added; Load reads its balance when it
    // is first wanted.
    const auto found =
        items.find(static_cast<rules::ItemType>(base::Low32(inventory.GetItemTypeId(handle).ItemTypeId)));
    if (found != items.end() && found->second) found->second->OnNotified(updates.front().NewBalance->NewBalance);
  }
}

void SimpleInventoryManager::ThrowIfDisposed() const {
  if (disposed) throw base::ObjectDisposedError("SimpleInventoryManager");
}

}  // namespace economy
