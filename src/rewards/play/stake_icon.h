#pragma once

#include <optional>

#include "base/registry.h"
#include "contracts/economy/reward_type.h"

namespace rewards {

// The places of the icons in the stake widget's row, after coins and stars.
enum class StakeIconOrder {
  PiggyBank,
  Quests,
  TugOfWar,
  Digging,
  Bubblegum,
  EndOfContent,
  Dice,
  HiLo,
  GlobeTrotting,
  Cup,
  Jigsaw,
};

// Something that a feature pays or counts in the next level, and that a higher stake multiplies. At namespace level:
//
//   const StakeIcon icon(StakeIconOrder::Dice, []() -> std::optional<RewardType> {
//     return Services::DiceRoll().IsOngoing() ? std::optional(RewardType::Dices) : std::nullopt;
//   });
struct StakeIcon : base::Registry<StakeIcon> {
  StakeIcon(StakeIconOrder order, std::optional<economy::RewardType> (*shown)(),
            base::Origin origin = base::Origin::current())
      : Registry(origin), order(order), shown(shown) {}

  StakeIconOrder order;
  std::optional<economy::RewardType> (*shown)();
};

}  // namespace rewards
