/*
 * Registers the settings of chests and of dynamic product rewards, and finds a chest's entry by
 * its type, throwing if there is none.
 */
#include "economy/settings/rewards_settings.h"

#include <algorithm>

#include "base/errors.h"
#include "base/type.h"

namespace economy {

SETTINGS_SECTION(RewardsSettings);
SETTINGS_SECTION(DynamicRewardsSettings);

DESCRIBE(RewardsSettings) {
  type.FIELD(chestRewards);
}

DESCRIBE(DynamicProductRewards) {
  type.FIELD(productId).FIELD(rewardsMode).FIELD(dynamicRewards);
}

DESCRIBE(DynamicRewardsSettings) {
  type.FIELD(dynamicStickerRewards);
}

SerializableChestReward& RewardsSettings::ChestReward(ChestType chest) {
  const auto found = std::ranges::find(chestRewards, chest, &SerializableChestReward::chestType);
  if (found == chestRewards.end()) throw base::InvalidOperationError("No rewards are set for " + base::TextOf(chest));
  // A reference into the vector: edits reach the settings themselves, and it dangles once
  // chestRewards is replaced or grows.
  return *found;
}

}  // namespace economy
