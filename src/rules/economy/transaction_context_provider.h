#pragma once

#include "base/object.h"
#include "rules/economy/item_transaction_context.h"
#include "rules/economy/item_type.h"

namespace rules {

// Gives the reasons under which a level buys, spends and returns boosters.
class ITransactionContextProvider : public virtual base::Object {
 public:
  virtual ItemTransactionContext CreateBoosterPurchaseContext(int32_t multiplier, ItemType purchasedItem) = 0;
  virtual ItemTransactionContext CreateUseBoosterContext(bool isEgp) = 0;
  virtual ItemTransactionContext CreateItemTransactionContextUseBoosterUndo() = 0;
};

}  // namespace rules
