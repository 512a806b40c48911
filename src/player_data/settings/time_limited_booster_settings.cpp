/*
 * Carries the values of time-limited boosters from catalog products into the settings. A product's
 * id names the item, and its group decides which properties are read. The values go into the
 * registered section, whichever instance the setup is called on. The caller gets back the items
 * that were configured.
 */
#include "player_data/settings/time_limited_booster_settings.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "base/type.h"

namespace player_data {
namespace {

void Configure(rules::ItemType item, economy::CatalogGroupId group, const economy::Product& product) {
  using enum economy::CatalogGroupId;
  const bool isPreGame =
      group == ColorBombTLBGroup || group == FreeEntryTLBGroup || group == UfoTLBGroup || group == Plus2TLBGroup;
  // Checked before the entry is fetched, so an unknown group adds nothing to the map.
  if (!isPreGame && group != CoinRewardTLBGroup) throw base::ArgumentOutOfRangeError("productGroupId");
  TLBSetting& setting = TimeLimitedBoosterSettings::GetOrCreateItemSetting(item);
  setting.durationInMinutes = product.GetPropertyInt("durationMinutes");
  // Pre-game boosters have a duration and no payout, so the two coin fields keep what they held
  // before.
  if (isPreGame) return;
  setting.frequencySeconds = static_cast<float>(product.GetPropertyInt("frequencySeconds"));
  setting.coinsRewardAsPercentageOfGameStart = product.GetPropertyInt("coinsRewardAsPercentageOfGameStart");
}

}  // namespace

SETTINGS_SECTION(TimeLimitedBoosterSettings);

DESCRIBE(TLBSetting) {
  type.FIELD(durationInMinutes).FIELD(frequencySeconds).FIELD(coinsRewardAsPercentageOfGameStart);
}

DESCRIBE(TimeLimitedBoosterSettings) {
  type.FIELD(closeToExpirationSeconds).FIELD(perItemSettings);
}

rules::ItemType TimeLimitedBoosterSettings::GetReferredItemType(const economy::Product& product) {
  if (const auto item = base::Parse<rules::ItemType>(product.Id)) return *item;
  throw base::ArgumentError("product", fmt::format("The product {} names no item.", product.Id));
}

TLBSetting& TimeLimitedBoosterSettings::GetOrCreateItemSetting(rules::ItemType itemType) {
  // An item without an entry gets one with the defaults, such as 9 minutes, so merely asking for
  // it changes the section.
  return Settings::TimeLimitedBooster().perItemSettings[itemType];
}

std::vector<rules::ItemType> TimeLimitedBoosterSettings::SetupFromProductGroup(
    economy::CatalogGroupId productGroupId, const std::vector<economy::Product>& productGroup) {
  std::vector<rules::ItemType> configured;
  for (const economy::Product& product : productGroup) {
    // Outside the try block: an id that names no item ends the whole setup with an ArgumentError,
    // whereas a failure in Configure is logged and skips one product.
    const rules::ItemType item = GetReferredItemType(product);
    try {
      Configure(item, productGroupId, product);
      configured.push_back(item);
    } catch (const base::Error&) {
      framework::Log::Error(fmt::format("Failed to configure TLB from product: {}, reason was: {}", product.Id,
                                        base::FullText(std::current_exception())));
    }
  }
  return configured;
}

}  // namespace player_data
