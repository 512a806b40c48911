#pragma once

#include "contracts/economy/product.h"
#include "contracts/economy/reward_bundle.h"
#include "contracts/settings.h"

namespace economy {

// What the chests hold.
struct RewardsSettings : virtual base::Object {
  static void Describe(base::Describing<RewardsSettings>& type);
  // Both fail for a chest that has no entry.
  RewardBundle GetRewards(ChestType chest) { return ChestReward(chest).ToBundle(); }
  SerializableChestReward& ChestReward(ChestType chest);

  std::vector<SerializableChestReward> chestRewards;
};

ENUM(DynamicRewardsMode, Merge = 0, Replace = 1);

// Items that follow, or replace, the deliverables of one product. An item's payload names its candidate.
struct DynamicProductRewards {
  static void Describe(base::Describing<DynamicProductRewards>& type);

  std::string productId{};
  DynamicRewardsMode rewardsMode{};
  std::vector<CatalogItem> dynamicRewards{};
};

struct DynamicRewardsSettings : virtual base::Object {
  static void Describe(base::Describing<DynamicRewardsSettings>& type);

  std::vector<DynamicProductRewards> dynamicStickerRewards;
};

}  // namespace economy

SETTINGS_GETTER(RewardsSettings, economy::RewardsSettings)
