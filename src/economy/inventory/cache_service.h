#pragma once

#include "base/ordered_map.h"
#include "contracts/services.h"
#include "framework/context/game_service.h"
#include "framework/events/event_bus.h"
#include "rules/economy/cache_service.h"

namespace economy {

// The purse of a level. It lives in memory only, and publishes a CacheChangedEvent for every change.
class CacheService final : public rules::ICacheService, public framework::IGameService {
 public:
  explicit CacheService(framework::IEventBus& bus) : bus(bus) {}

  bool CanAfford(rules::Currency amount) const override;
  void Withdraw(rules::Currency currency) override;
  void Deposit(rules::Currency currency) override;
  rules::Currency GetCache(rules::CurrencyType type) const override;
  rules::Currency GetCacheLastDelta(rules::CurrencyType type) const override;
  void ClearCache(rules::CurrencyType type) override;
  // Its events still tell the amounts before the clearing.
  void ClearCaches() override;

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  struct CacheItem {
    int32_t amount = 0;
    int32_t lastDelta = 0;
  };

  void ApplyDelta(rules::Currency change);
  void PublishBalanceChangedEvent(rules::Currency change);

  framework::IEventBus& bus;
  base::OrderedMap<rules::CurrencyType, CacheItem> caches;
  bool isInitialized = false;
};

}  // namespace economy

SERVICE_GETTER(Cache, rules::ICacheService)
