// The step of the merge that sets the rewards of the tiers of hi-lo.

#include <algorithm>

#include "economy/catalog/catalog_settings_merger.h"
#include "player_data/settings/features/hi_lo_settings.h"

namespace economy {
namespace {

using namespace player_data;
using Group = CatalogGroupId;

// One group holds two kinds of product. Those with a tier-index become tiers, in the catalog's
// order; one without it supplies the extra rewards, and of several such the last counts.
void LoadHiLo(const SettingsReader& catalog) {
  const SettingsReader::Products products = catalog.UnresolvedGroup(Group::VuDaZuzuroGroup);
  if (products.empty()) return;
  std::vector<VuDaZuzuroTierSettings> tiers;
  std::vector<SingleReward> extras;
  for (const Product& product : products) {
    if (product.HasProperty("tier-index")) {
      tiers.push_back({product.GetPropertyInt("tier-index"), product.GetPropertyInt("cards-amount"),
                       catalog.Rewards(product, "rewards")});
    } else {
      extras = catalog.Rewards(product, "extra");
    }
  }
  // Both are replaced once the whole group has been read, so an error on the way changes neither.
  // If no product supplied the extras, they become empty.
  Settings::VuDaZuzuroSettings().tierSettingsList = std::move(tiers);
  Settings::VuDaZuzuroSettings().extraRewards = std::move(extras);
}

const MergeStep steps[] = {
    {220, LoadHiLo},
};

}  // namespace
}  // namespace economy
