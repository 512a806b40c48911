/*
 * Loads the season's tiers from the economy catalog and answers two lookups on the popup settings.
 * The load step turns each product of the season group into one tier and hands over the finished
 * table. The DESCRIBE blocks name the fields through which the settings types are described.
 */
#include "features/season_pass/season_pass_settings.h"

#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"

namespace season_pass {
namespace {

void LoadSeasonPack(const economy::SettingsReader& catalog) {
  std::vector<SeasonPassTierSettings> tiers;
  for (const economy::Product& product : catalog.UnresolvedGroup(economy::CatalogGroupId::SeasonPassGroup)) {
    tiers.push_back({product.GetPropertyInt("tier"), product.GetPropertyInt("target-points"),
                     catalog.Rewards(product, "Free"), catalog.Rewards(product, "Premium")});
  }
  // The tiers are gathered aside and handed over in one move, in the catalog's order. Nothing here
  // sorts them or looks for gaps in their numbers.
  economy::ReplaceUnlessEmpty(Settings::SeasonPass().settings.tiers, std::move(tiers));
}

const economy::MergeStep step(70, LoadSeasonPack);

}  // namespace

SETTINGS_SECTION(SeasonPassSettings);
SETTINGS_SECTION(SeasonPassUISettings);

DESCRIBE(SeasonPassTierSettings) {
  type.FIELD(tier).FIELD(targetPoints).FIELD(freeRewards).FIELD(premiumRewards);
}

DESCRIBE(SeasonPassSeasonSettings) {
  type.FIELD(tiers);
}

DESCRIBE(SeasonPassSettings) {
  type.FIELD(featureEnabled).FIELD(bonusBankEnabled).FIELD(bonusBankUnlockTier).FIELD(bonusBankMaximumCoin);
  type.FIELD(bonusBankMaxTiers).FIELD(bonusBankPointsPerTier).FIELD(unlockLevel).FIELD(pointsRewardLevelWin);
  type.FIELD(settings);
}

DESCRIBE(SeasonPassChestUISettings) {
  type.FIELD(chestType).FIELD(minRewardsCount);
}

DESCRIBE(SeasonPassAssetPathSettings) {
  type.FIELD(assetType).FIELD(assetPath).FIELD(popupVariant);
}

DESCRIBE(SeasonPassUISettings) {
  type.FIELD(seasonProgressBarPartFullWidth).FIELD(chestSettings).FIELD(assetPathSettingsList);
}

std::string SeasonPassUISettings::GetAssetPath(std::string_view popup, SeasonPassPopupVariant variant) const {
  for (const SeasonPassAssetPathSettings& entry : assetPathSettingsList) {
    // The wildcard works one way: asking for None takes any entry, but an entry marked None is no
    // fallback for a caller that asks for Default.
    const bool isThatVariant = variant == SeasonPassPopupVariant::None || entry.popupVariant == variant;
    if (entry.assetType == popup && isThatVariant) return entry.assetPath.Path();
  }
  return {};
}

std::optional<economy::ChestType> SeasonPassUISettings::TryGetFirstChestByRewardsCount(int32_t rewardsCount) const {
  const SeasonPassChestUISettings* largest = nullptr;
  for (const SeasonPassChestUISettings& chest : chestSettings) {
    if (chest.minRewardsCount > rewardsCount) continue;
    // The list needs no order: with minimums 1, 5 and 3 and four rewards, 5 is skipped and 3 beats
    // 1. Of two equal minimums the earlier one stays.
    if (!largest || chest.minRewardsCount > largest->minRewardsCount) largest = &chest;
  }
  return largest ? std::optional(largest->chestType) : std::nullopt;
}

}  // namespace season_pass
