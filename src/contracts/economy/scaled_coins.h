#pragma once

#include "base/errors.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/services.h"
#include "rules/economy/currency.h"
#include "rules/economy/inventory_item.h"

namespace economy {

// Rewards that grow with the player are written in scaled coins. A thousand ScaledCoins are worth one entry fee;
// ShopScaledCoins follow the shop's own multipliers.
class IScaledCoinsConversionService : public virtual base::Object {
 public:
  // An error for a type that is not scaled.
  virtual int64_t ConvertAmount(int64_t amount, int32_t userLevelOrdinal, rules::ItemType type) const = 0;
  virtual int64_t ConvertAmountForCurrentUserLevel(int64_t amount, rules::ItemType type) const = 0;

  bool IsScaledCoins(rules::ItemType type) const { return economy::IsScaledCoins(type); }
  rules::Coins ConvertToCoins(int64_t amount, int32_t userLevelOrdinal, rules::ItemType type) const {
    return {ConvertAmount(amount, userLevelOrdinal, type)};
  }
  rules::Coins ConvertToCoinsForCurrentUserLevel(int64_t amount, rules::ItemType type) const {
    return {ConvertAmountForCurrentUserLevel(amount, type)};
  }
  rules::InventoryItem ConvertItem(const rules::InventoryItem& item, int32_t userLevelOrdinal) const {
    if (!IsScaledCoins(item.Type)) {
      throw base::InvalidOperationError("Type of item is not ScaledCoin. It's " + base::TextOf(item.Type));
    }
    return ConvertToCoins(item.Amount, userLevelOrdinal, item.Type);
  }
};

}  // namespace economy

SERVICE_GETTER(ScaledCoinsConversion, economy::IScaledCoinsConversionService)
