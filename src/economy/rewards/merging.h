#pragma once

#include <algorithm>

#include "contracts/economy/reward_bundle.h"

namespace economy {

// Items of one type become one, where the first of them stood.
inline void MergeInto(RewardBundle::Items& merged, const RewardBundle::Items& items) {
  for (const rules::InventoryItem& item : items) {
    const auto same = std::ranges::find(merged, item.Type, &rules::InventoryItem::Type);
    if (same == merged.end()) {
      merged.push_back(item);
    } else {
      same->Amount += item.Amount;
    }
  }
}

}  // namespace economy
