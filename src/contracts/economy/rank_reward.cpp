/*
 * Registers the rank and rewards fields for base's type description.
 */
#include "contracts/economy/rank_reward.h"

#include "base/type.h"

namespace economy {

DESCRIBE(RankReward) {
  type.FIELD(rank).FIELD(rewards);
}

}  // namespace economy
