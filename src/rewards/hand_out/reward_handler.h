#pragma once

#include <functional>

#include "base/ordered_map.h"
#include "base/routine.h"
#include "rewards/hand_out/reward_controller.h"
#include "rules/economy/currency.h"

namespace rewards {

class CollectionTarget;

struct RewardEntry {
  // What is handed out; the tile may show it before the multiplier.
  int32_t amount = 0;
  engine::Ref<RewardController> controller;
};

using RewardEntries = base::OrderedMap<economy::RewardType, RewardEntry>;
using PostRewardAction = std::function<base::Routine(economy::RewardType, int32_t, engine::Ref<RewardController>)>;
using PostRewardActions = base::OrderedMap<economy::RewardType, PostRewardAction>;

// Shows rewards going from their tiles to where they are kept. It grants nothing: the real balances have risen before,
// and the shown ones follow as the particles land.
struct RewardHandler {
  using Tile = engine::Ref<RewardController>;

  // One after another, each followed by its action.
  static base::Routine HandOutRewards(RewardEntries rewards, std::function<void()> onRewardsAdded = {},
                                      PostRewardActions postRewardActions = {});
  static base::Routine HandOutReward(economy::RewardType type, RewardEntry entry, PostRewardAction postRewardAction);
  // An argument-out-of-range error for a type that no tile hands out. One whose target is not in the scene shows
  // nothing.
  static base::Routine HandOutReward(economy::RewardType type, int32_t amount, Tile controller);

  // Ends as the first star lands.
  static base::Routine PlayStarsRewardFlow(int32_t starsRewarded, Tile controller);
  static base::Routine PlayConsumeAnimationWithBurst(economy::RewardType type, int32_t amount, Tile controller,
                                                     engine::Ref<CollectionTarget> target);
  static base::Routine PlayConsumeAnimationWithBurst(rules::Currency currency, Tile controller);
  static base::Routine PlayConsumeAnimationOnRewardController(Tile controller);
  static base::Routine AddWithBurst(economy::RewardType type, int32_t amount, Tile controller,
                                    engine::Ref<CollectionTarget> target);
  static base::Routine DepositWithBurst(rules::Currency currency, Tile controller);
};

}  // namespace rewards
