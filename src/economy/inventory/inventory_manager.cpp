/*
 * Stores the real and the shown balance of an item and tells its handlers of each store, even when
 * the delta is 0. The new value is in place before the handlers run, so one that reads the item or
 * changes it again starts from the new balance.
 */
#include "economy/inventory/inventory_manager.h"

#include <utility>

namespace economy {

void ManagedItem::SetBalance(uint32_t newBalance, const rules::ItemTransactionContext* context) {
  // The real balance goes first, because the sync copies it into the shown one.
  RealBalanceSetBalance(newBalance, context);
  SyncRealAndVisualizedBalance();
}

void ManagedItem::VisualizedBalanceApplyDelta(int32_t delta) {
  StoreVisualizedBalance(BalanceAfter(visualizedBalance, AffordableDelta(visualizedBalance, delta)));
}

void ManagedItem::VisualizedBalanceSetBalance(uint32_t newBalance) {
  StoreVisualizedBalance(newBalance);
}

void ManagedItem::Silence() {
  RealBalanceUpdated.Clear();
  VisualizedBalanceUpdated.Clear();
}

void ManagedItem::StoreRealBalance(uint32_t newBalance, const rules::ItemTransactionContext* context) {
  const uint32_t before = std::exchange(realBalance, newBalance);
  RealBalanceUpdated(newBalance, DeltaBetween(before, newBalance), context);
}

void ManagedItem::StoreVisualizedBalance(uint32_t newBalance) {
  const uint32_t before = std::exchange(visualizedBalance, newBalance);
  VisualizedBalanceUpdated(newBalance, DeltaBetween(before, newBalance));
}

}  // namespace economy
