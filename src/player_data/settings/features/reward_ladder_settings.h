#pragma once
// The features whose rewards the catalog sets, step by step. Each section holds what the catalog fills.

#include <vector>

#include "base/ordered_map.h"
#include "contracts/economy/rank_reward.h"
#include "contracts/settings.h"
#include "rules/economy/currency.h"

namespace player_data {

struct DeredIrUravediFloorConfig {
  static void Describe(base::Describing<DeredIrUravediFloorConfig>& type);

  int32_t floor = 0;
  std::vector<economy::WeightReward> rewards{};
};

// What the troll asks for the n-th retry.
struct DeredIrUravediTrollConfig {
  int32_t retry = 0;
  rules::Currency price{};
};

// The tower of fortune.
struct DeredIrUravediSettings : virtual base::Object {
  static void Describe(base::Describing<DeredIrUravediSettings>& type);
  void Override(const DeredIrUravediFloorConfig& config) { floorConfigs[config.floor] = config; }
  void Override(const DeredIrUravediTrollConfig& config) { trollConfigs[config.retry] = config; }

  base::OrderedMap<int32_t, DeredIrUravediFloorConfig> floorConfigs;
  // Only the catalog sets these.
  base::OrderedMap<int32_t, DeredIrUravediTrollConfig> trollConfigs;
};

}  // namespace player_data
