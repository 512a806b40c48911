#pragma once

#include <vector>

#include "contracts/economy/single_reward.h"

namespace economy {

// What a place in a ranking wins.
struct RankReward {
  static void Describe(base::Describing<RankReward>& type);

  int32_t rank = 0;
  std::vector<SingleReward> rewards = {};
};
using SerializableRankReward = RankReward;

}  // namespace economy
