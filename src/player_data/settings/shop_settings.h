#pragma once

#include <vector>

#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"

namespace player_data {

// An item that the shop offers only from some level on.
struct ItemsLockedData {
  static void Describe(base::Describing<ItemsLockedData>& type);

  economy::RewardType item{};
  int32_t levelUnlock = 0;
};

struct ShopSettings : virtual base::Object {
  static void Describe(base::Describing<ShopSettings>& type);

  int32_t activateShopAtLevel = 0;
  int32_t activateFreeGiftAtLevel = 0;
  // After it was taken.
  int64_t freeGiftLockedSeconds = 0;
  economy::SingleReward defaultFreeGift;
  std::vector<ItemsLockedData> lockedItems;
};

}  // namespace player_data

SETTINGS_GETTER(ShopSettings, player_data::ShopSettings)
