#pragma once

#include "contracts/economy/scaled_coins.h"

namespace economy {

// Takes every scaled coin for a coin.
class MockScaledCoinsConversionService final : public IScaledCoinsConversionService {
 public:
  int64_t ConvertAmount(int64_t amount, int32_t, rules::ItemType) const override { return amount; }
  int64_t ConvertAmountForCurrentUserLevel(int64_t amount, rules::ItemType) const override { return amount; }
};

}  // namespace economy
