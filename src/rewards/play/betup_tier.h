#pragma once

#include <map>

#include "rules/economy/item_type.h"

namespace rewards {

// A stake: it multiplies what a level costs and what it pays.
struct BetupTier {
  float GetCostMultiplier(rules::ItemType item) const {
    const auto listed = costMultipliers.find(item);
    return static_cast<float>(multiplier) * (listed == costMultipliers.end() ? 1 : listed->second);
  }

  int32_t multiplier = 1;
  // On top of the multiplier, for the items that are listed.
  std::map<rules::ItemType, float> costMultipliers = {};
};

}  // namespace rewards
