#pragma once

#include <vector>

#include "base/ordered_map.h"
#include "contracts/economy/catalog_group_id.h"
#include "contracts/economy/product.h"
#include "contracts/settings.h"

namespace player_data {

struct TLBSetting {
  static void Describe(base::Describing<TLBSetting>& type);

  int32_t durationInMinutes = 9;
  // How often the coin-reward booster pays, and what the level's entry fee is multiplied by.
  float frequencySeconds = 0.5f;
  int64_t coinsRewardAsPercentageOfGameStart = 3;
};

struct TimeLimitedBoosterSettings : virtual base::Object {
  static void Describe(base::Describing<TimeLimitedBoosterSettings>& type);

  // The item that the product's id names; an ArgumentError when it names none.
  static rules::ItemType GetReferredItemType(const economy::Product& product);
  // In the registered section. The reference lasts until another item is added.
  static TLBSetting& GetOrCreateItemSetting(rules::ItemType itemType);

  // Takes the values from the catalog, and answers the items that it has set.
  std::vector<rules::ItemType> SetupFromProductGroup(economy::CatalogGroupId productGroupId,
                                                     const std::vector<economy::Product>& productGroup);

  // With less time left, a booster is about to expire.
  int32_t closeToExpirationSeconds = 60;
  base::OrderedMap<rules::ItemType, TLBSetting> perItemSettings;
};

}  // namespace player_data

SETTINGS_GETTER(TimeLimitedBooster, player_data::TimeLimitedBoosterSettings)
