#pragma once

#include "base/object.h"
#include "rules/economy/currency.h"

namespace rules {

// The purse: what the player has won but what is not in the inventory yet.
class ICacheService : public virtual base::Object {
 public:
  virtual bool CanAfford(Currency amount) const = 0;
  virtual void Withdraw(Currency currency) = 0;
  virtual void Deposit(Currency currency) = 0;
  virtual Currency GetCache(CurrencyType type) const = 0;
  virtual Currency GetCacheLastDelta(CurrencyType type) const = 0;
  virtual void ClearCache(CurrencyType type) = 0;
  virtual void ClearCaches() = 0;
};

struct CacheChangedEvent {
  Currency OldBalance;
  Currency NewBalance;

  rules::CurrencyType CurrencyType() const { return NewBalance.Type(); }
};

}  // namespace rules
