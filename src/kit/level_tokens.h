#pragma once

#include <functional>

#include "economy/payments/payments.h"
#include "rewards/lose/lose_feature.h"
#include "rewards/win/win_feature.h"
#include "session/level_feature.h"

namespace kit {

// Whatever the player has of them.
void SetTokens(rules::ItemType token, int64_t wanted, const rules::ItemTransactionContext& context,
               const economy::Mark& mark);

// The tokens that a won level pays into the inventory, with their tiles in the win and the lose popup. A member of the
// event's service.
class LevelTokens final : session::LevelFeature, rewards::WinFeature, rewards::LoseFeature {
 public:
  struct Places {
    // As a LevelFeature.
    int order = 0;
    rewards::WinPlace win{};
    rewards::LosePlace lose{};
  };
  // For the level, before the stake. 0 while the event doesn't run.
  using Amount = std::function<int32_t(const session::EndGameData&)>;

  LevelTokens(economy::RewardType type, Places places, Amount amount);

 private:
  void AddWinTokens(session::EndGameData& data, int32_t multiplier) const override;
  std::optional<rewards::WinReward> RewardOf(const session::EndGameData& data) override;
  std::optional<rewards::Loss> LossOf(const session::EndGameData& data) const override;

  economy::RewardType type;
  Amount amount;
};

}  // namespace kit
