/*
 * Copies the event's tiers and extra rewards from the economy catalog into the settings, and
 * describes the fields of those settings.
 */
#include "features/hi_lo/hi_lo_settings.h"

#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"

namespace hi_lo {
namespace {

const economy::MergeStep tiersOfTheCatalog(220, [](const economy::SettingsReader& catalog) {
  const economy::SettingsReader::Products products = catalog.UnresolvedGroup(economy::CatalogGroupId::VuDaZuzuroGroup);
  // Without products in the group, the lists already in the settings stay.
  if (products.empty()) return;
  std::vector<VuDaZuzuroTierSettings> tiers;
  std::vector<economy::SingleReward> extras;
  for (const economy::Product& product : products) {
    if (product.HasProperty("tier-index")) {
      tiers.push_back({product.GetPropertyInt("tier-index"), product.GetPropertyInt("cards-amount"),
                       catalog.Rewards(product, "rewards")});
    } else {
      // A product with no tier index carries the extra rewards. They are assigned, not added, so
      // the last such product wins.
      extras = catalog.Rewards(product, "extra");
    }
  }
  // Both lists are replaced whole: a group with tiers alone also clears the extra rewards, and
  // right guesses then earn no coins.
  Settings::VuDaZuzuroSettings().tierSettingsList = std::move(tiers);
  Settings::VuDaZuzuroSettings().extraRewards = std::move(extras);
});

}  // namespace

SETTINGS_SECTION(VuDaZuzuroSettings);

DESCRIBE(VuDaZuzuroTierSettings) {
  type.FIELD(index).FIELD(cardsAmount).FIELD(rewards);
}

DESCRIBE(VuDaZuzuroSettings) {
  type.FIELD(isFeatureEnabled).FIELD(unlockLevel).FIELD(newEventTokensAmount).FIELD(winTokensAmount);
  type.FIELD(cardBackSpriteAssetPath).FIELD(scheduleConfig).FIELD(tierSettingsList).FIELD(extraRewards);
  type.FIELD(extraRewardsNotificationSettings).FIELD(tokensUpsellConfig).FIELD(tokenReplacementEnabled);
}

}  // namespace hi_lo
