#pragma once

#include <vector>

#include "base/subscription.h"
#include "contracts/economy/rewards_service.h"
#include "features/card_backs/card_back_service.h"

namespace card_backs {

// Says what a back or a part among rewards really gives: generic and mystery parts become parts of some back, and
// whatever the player has no use for is exchanged.
class CardBackResolver final : public framework::StartingService,
                               public base::IDisposable,
                               public economy::IRewardProvider {
 public:
  using Items = std::vector<rules::InventoryItem>;

  explicit CardBackResolver(const ICardBackService& cardBacks) : cardBacks(cardBacks) {}

  // One entry for each type. Nothing for an item of another kind.
  Items Resolve(const rules::InventoryItem& item, economy::InventoryItemReplacements& replacements) const;
  void Dispose() override;

 private:
  base::Routine Start() override;
  bool CanResolveToClaim(economy::RewardType type) const override;
  std::vector<economy::SingleReward> ResolveToClaim(const economy::SingleReward& reward, int32_t userLevelOrdinal,
                                                    economy::InventoryItemReplacements& replacements) override;

  const ICardBackService& cardBacks;
  economy::IRewardsService* rewards = nullptr;
};

}  // namespace card_backs
