#pragma once

#include <vector>

#include "base/time.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/economy/single_reward.h"
#include "contracts/services.h"
#include "framework/context/game_service.h"
#include "rules/economy/inventory_item.h"
#include "rules/economy/item_transaction_context.h"

namespace economy {

// A kind has been started or extended, is about to run out, or has run out.
struct TimeLimitedBoosterUpdatedEvent {
  TimeLimitedBooster LimitedBooster{};
};

// After the update, when a kind has been started or extended.
struct TimeLimitedBoosterActivatedEvent {
  economy::TimeLimitedBooster TimeLimitedBooster{};
  rules::ItemType ItemType{};
};

// Boosters that are free for as long as their time runs.
class ITimeLimitedBoostersService : public virtual framework::IGameService {
 public:
  using Context = rules::ItemTransactionContext;

  // As the player sees it: the base item, with its minutes as the amount. Other rewards stay as they are.
  virtual SingleReward Standardize(const SingleReward& reward) const = 0;

  // An error for an item that is no time-limited booster. One that the player's level hasn't unlocked does nothing.
  virtual void ActivateOrExtend(rules::ItemType type, int32_t amount, const Context& context) = 0;
  virtual void ActivateOrExtend(const SingleReward& reward, const Context& context) = 0;
  // Takes the items out of the inventory as they start to run.
  virtual void ActivateOrExtend(const rules::InventoryItem& item, const Context& context) = 0;

  // Its time runs.
  virtual bool IsActivated(TimeLimitedBooster kind) const = 0;
  // Its time runs, and the next level allows it.
  virtual bool IsActive(TimeLimitedBooster kind) const = 0;
  virtual bool IsActivatedAndCloseToExpiration(TimeLimitedBooster kind) const = 0;
  virtual std::vector<TimeLimitedBooster> GetActivatedTimeLimitedBoosters() const = 0;
  virtual std::vector<TimeLimitedBooster> GetActiveTimeLimitedBoosters() const = 0;
  // The earliest date for a kind that has none.
  virtual base::DateTime GetExpirationTime(TimeLimitedBooster kind) const = 0;
  // Negative for a kind that is not activated.
  virtual base::TimeSpan GetRemainingTime(TimeLimitedBooster kind) const = 0;
  // Only for a kind that is activated.
  virtual rules::ItemType GetItemThatActivatedCurrentTLB(TimeLimitedBooster kind) const = 0;
  // The minutes that one such item lasts.
  virtual int32_t GetDuration(rules::ItemType type) const = 0;

  virtual void Expire(TimeLimitedBooster kind) = 0;
  virtual void ExpireAll() = 0;
};

}  // namespace economy

SERVICE_GETTER(TimeLimitedBoostersService, economy::ITimeLimitedBoostersService)
