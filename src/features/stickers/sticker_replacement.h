#pragma once

#include <optional>
#include <vector>

#include "contracts/economy/rewards_service.h"
#include "contracts/settings.h"

namespace stickers {

struct StickerReplacement {
  static void Describe(base::Describing<StickerReplacement>& type);

  economy::RewardType stickerType{};
  economy::SingleReward replacement;
};

// What is given for each pack while no collection runs.
struct StickerReplacementSettings : virtual base::Object {
  static void Describe(base::Describing<StickerReplacementSettings>& type);

  std::optional<economy::SingleReward> GetReplacement(economy::RewardType stickerType) const;

  std::vector<StickerReplacement> replacements;
};

// Lets any reward hold packs, on any day.
class StickerCollectionRewardProvider final : public economy::IRewardProvider {
 public:
  bool CanReplaceReward(economy::RewardType type) const override;
  economy::SingleReward ReplaceReward(const economy::SingleReward& reward) override;
};

}  // namespace stickers
