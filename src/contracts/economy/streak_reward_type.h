/*
 * Maps each streak reward type to the general reward type, one case apiece.
 */
#pragma once

#include "base/errors.h"
#include "contracts/economy/reward_type.h"
#include "rules/level/streak_settings.h"

namespace economy {

inline RewardType ToRewardType(rules::StreakRewardType streakRewardType) {
  switch (streakRewardType) {
    case rules::StreakRewardType::Coins:
      return RewardType::Coins;
    case rules::StreakRewardType::Cards:
      return RewardType::ExtraCards;
    case rules::StreakRewardType::Wildcard:
      return RewardType::WildCards;
    case rules::StreakRewardType::Colorbomb:
      return RewardType::ColorBombPreGameBooster;
  }
  // Reached only by a value outside the four cases, since each of them returns. A new enumerator
  // throws here until it gets a case.
  throw base::ArgumentOutOfRangeError("streakRewardType", base::TextOf(streakRewardType));
}

}  // namespace economy
