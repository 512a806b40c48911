#pragma once

#include "contracts/services.h"
#include "rules/economy/inventory_item.h"
#include "rules/economy/item_transaction_context.h"

namespace economy {

// Boosters that are free for as long as their time runs.
class ITimeLimitedBoostersService : public virtual framework::IGameService {
 public:
  // The minutes that one such item lasts.
  virtual int32_t GetDuration(rules::ItemType type) const = 0;
  virtual void ActivateOrExtend(const rules::InventoryItem& item, const rules::ItemTransactionContext& context) = 0;
};

}  // namespace economy

SERVICE_GETTER(TimeLimitedBoostersService, economy::ITimeLimitedBoostersService)
