/*
 * Describes the settings of the hunts, takes their tiers from the catalog and finds the tier for a
 * distance. Tiers from the catalog replace the list in the settings as a whole, already in the
 * order that the service relies on.
 */
#include "features/troll_hunt/troll_settings.h"

#include <algorithm>

#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"

namespace troll_hunt {
namespace {

const economy::MergeStep tiersOfTheCatalog(240, [](const economy::SettingsReader& catalog) {
  std::vector<CatchTheTrollTierSettings> tiers;
  for (const economy::Product& product : catalog.UnresolvedGroup(economy::CatalogGroupId::CatchTheTrollGroup)) {
    tiers.push_back({product.GetPropertyInt("min-distance"), product.GetPropertyInt("max-distance"),
                     catalog.Rewards(product, "rewards")});
  }
  // The service draws distances between the first tier's minimum and the last tier's maximum, so
  // the order matters.
  std::ranges::stable_sort(tiers, {}, &CatchTheTrollTierSettings::minDistance);
  // A catalog without tiers leaves the configured ones in place.
  economy::ReplaceUnlessEmpty(Settings::CatchTheTroll().tierSettingsList, std::move(tiers));
});

}  // namespace

DESCRIBE(CatchTheTrollTierSettings) {
  type.FIELD(minDistance).FIELD(maxDistance).FIELD(rewards);
}

DESCRIBE(CatchTheTrollSettings) {
  type.FIELD(isFeatureEnabled).FIELD(unlockLevel).FIELD(randomSpawnChancePercentage).FIELD(cooldownTimeInMinutes);
  type.FIELD(sessionInitialTimeInMinutes).FIELD(timerMultiplierInSeconds).FIELD(timerOfLocalNotificationsInSeconds);
  type.FIELD(schedule).FIELD(tierSettingsList);
}
SETTINGS_SECTION(CatchTheTrollSettings);

// Both ends are inclusive, and the first match wins if tiers overlap. The pointer leads into the
// list and must not be kept beyond a change to it.
const CatchTheTrollTierSettings* CatchTheTrollSettings::TierFor(int32_t distance) const {
  const auto found = std::ranges::find_if(tierSettingsList, [distance](const CatchTheTrollTierSettings& tier) {
    return tier.minDistance <= distance && distance <= tier.maxDistance;
  });
  return found == tierSettingsList.end() ? nullptr : &*found;
}

}  // namespace troll_hunt
