/*
 * Keeps an amount and the last change for each currency type. Deposit and Withdraw check their
 * input and then share ApplyDelta, which stores the new amount before the event is built from it.
 * A type that was never touched counts as 0.
 */
#include "economy/inventory/cache_service.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "base/numbers.h"
#include "framework/guards.h"

namespace economy {

using framework::Guard;
using rules::Currency;
using rules::CurrencyType;

bool CacheService::CanAfford(Currency amount) const {
  return GetCache(amount.Type()) >= amount;
}

void CacheService::Withdraw(Currency currency) {
  // A negative amount would pass CanAfford and then add to the balance.
  Guard::Against.Negative(currency.Amount(), "currency", "Cannot withdraw negative amount.");
  if (!CanAfford(currency)) {
    throw base::InvalidOperationError(fmt::format("Cannot afford to withdraw: {}; Current balance = {}",
                                                  currency.ToString(), GetCache(currency.Type()).ToString()));
  }
  ApplyDelta(currency * -1);
}

void CacheService::Deposit(Currency currency) {
  Guard::Against.Negative(currency.Amount(), "currency", "Cannot deposit negative amount.");
  ApplyDelta(currency);
}

Currency CacheService::GetCache(CurrencyType type) const {
  const CacheItem* item = caches.Find(type);
  return {item ? item->amount : 0, type};
}

Currency CacheService::GetCacheLastDelta(CurrencyType type) const {
  const CacheItem* item = caches.Find(type);
  return {item ? item->lastDelta : 0, type};
}

void CacheService::ClearCache(CurrencyType type) {
  // Removed first, so the event tells 0 both before and after.
  caches.Remove(type);
  PublishBalanceChangedEvent({0, type});
}

void CacheService::ClearCaches() {
  for (CurrencyType type : caches.Keys()) PublishBalanceChangedEvent({0, type});
  caches.clear();
}

base::Routine CacheService::Initialize() {
  isInitialized = true;
  co_yield base::nextFrame;
}

void CacheService::ApplyDelta(Currency change) {
  CacheItem& item = caches[change.Type()];
  item.lastDelta = base::Low32(change.Amount());
  // Wraps round at the ends of the 32-bit range instead of overflowing.
  item.amount = base::WrapAdd(item.amount, item.lastDelta);
  PublishBalanceChangedEvent(change);
}

void CacheService::PublishBalanceChangedEvent(Currency change) {
  const Currency balance = GetCache(change.Type());
  // The old balance is worked out backwards: after a deposit of 30 that makes 100, the event tells
  // 70 and 100.
  bus.PublishToAll(rules::CacheChangedEvent{balance - change, balance});
}

}  // namespace economy
