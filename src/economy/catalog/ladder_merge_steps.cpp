// The steps of the merge that set the rewards of tiers, floors and milestones.

#include <algorithm>

#include "base/json.h"
#include "base/text.h"
#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "player_data/settings/features/hi_lo_settings.h"
#include "player_data/settings/features/reward_ladder_settings.h"

namespace economy {
namespace {

using namespace player_data;
using Group = CatalogGroupId;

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
  Settings::VuDaZuzuroSettings().tierSettingsList = std::move(tiers);
  Settings::VuDaZuzuroSettings().extraRewards = std::move(extras);
}

struct WeightPayload {
  static void Describe(base::Describing<WeightPayload>& type) { type.FIELD(weight); }

  int32_t weight = 0;
};

DeredIrUravediFloorConfig ToFloor(const SettingsReader& catalog, const Product& product) {
  DeredIrUravediFloorConfig floor{product.GetPropertyInt("floor")};
  for (const CatalogItem& item : catalog.Items(product)) {
    const int32_t weight = base::IsBlank(item.payload) ? 0 : base::FromJson<WeightPayload>(item.payload).weight;
    floor.rewards.emplace_back(ToRewardType(item.itemType), item.amount, weight);
  }
  return floor;
}

void LoadTowerFloors(const SettingsReader& catalog) {
  for (const Product& product : catalog.Group(Group::DeredIrUravediFloorGroup)) {
    try {
      if (product.HasProperty("floor")) Settings::Get<DeredIrUravediSettings>().Override(ToFloor(catalog, product));
    } catch (const base::Error&) {
      framework::ConsoleLog::Error(base::FullText(std::current_exception()));
    }
  }
}

void LoadTowerTrolls(const SettingsReader& catalog) {
  for (const Product& product : catalog.Group(Group::DeredIrUravediTrollGroup)) {
    if (!product.HasProperty("retry")) continue;
    const DeredIrUravediTrollConfig troll{product.GetPropertyInt("retry"), PriceOf(product)};
    Settings::Get<DeredIrUravediSettings>().Override(troll);
  }
}

const MergeStep steps[] = {
    {220, LoadHiLo},
    {250, LoadTowerFloors},
    {260, LoadTowerTrolls},
};

}  // namespace
}  // namespace economy
