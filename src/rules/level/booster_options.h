#pragma once

#include <algorithm>
#include <map>
#include <vector>

#include "rules/economy/item_type.h"

namespace rules {

// The boosters that a level is played with, and the discounts on those that are bought in it.
struct BoosterOptions {
  std::vector<ItemType> PreGameBoosters{};
  std::vector<ItemType> OnFireBoosters{};
  std::map<ItemType, float> CostMultipliers{};

  bool HasPreGameBooster(ItemType item) const { return std::ranges::count(PreGameBoosters, item) > 0; }
  bool HasAnyPreGameBooster(const std::vector<ItemType>& items) const {
    return std::ranges::any_of(items, [this](ItemType item) { return HasPreGameBooster(item); });
  }
  bool HasOnFireBoosters() const { return !OnFireBoosters.empty(); }
  bool HasOnFireBooster(ItemType item) const { return OnFireBoosterCount(item) > 0; }
  int OnFireBoosterCount(ItemType item) const { return static_cast<int>(std::ranges::count(OnFireBoosters, item)); }
  float GetCostMultiplier(ItemType item) const {
    const auto found = CostMultipliers.find(item);
    return found == CostMultipliers.end() ? 1.0f : found->second;
  }
};

}  // namespace rules
