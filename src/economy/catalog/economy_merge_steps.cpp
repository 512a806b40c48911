// The steps of the merge that tune playing itself: what it costs and what it gives.

#include <algorithm>

#include "base/numbers.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "economy/settings/economy_settings.h"
#include "player_data/settings/time_limited_booster_settings.h"

namespace economy {
namespace {

using Group = CatalogGroupId;

// Rebuilds a table from a group, a row for each product in order of level: products at levels 20,
// 1 and 10 give rows 1, 10, 20, and rows of one level keep the catalog's order. The rows are built
// aside, so a product that throws in toRow leaves the target as it was, just as an empty group
// does. Row needs a member named level.
template <class Row>
void LoadByLevel(std::vector<Row>& target, const SettingsReader::Products& products, Row (*toRow)(const Product&)) {
  std::vector<Row> rows;
  for (const Product& product : products) rows.push_back(toRow(product));
  std::ranges::stable_sort(rows, {}, &Row::level);
  ReplaceUnlessEmpty(target, std::move(rows));
}

int32_t IntOr(const Product& product, std::string_view key, int32_t fallback) {
  return product.HasProperty(key) ? product.GetPropertyInt(key) : fallback;
}

// The rows are filled by position, here and in the converters below, so the values must follow the
// order of the fields. The cost is the product's own price, narrowed to 32 bits, while the two
// increments are properties.
GameStartCostSetting ToGameStartCost(const Product& product) {
  return {product.GetPropertyInt("level"), base::Low32(product.Cost.Amount()), product.GetPropertyInt("levelIncrement"),
          product.GetPropertyInt("costIncrement")};
}

// A booster is priced as a share of the cost of starting a game, so the product's own price isn't
// read. A product without the increment properties gets 0 for both, while the level and the share
// are read without a fallback.
BoosterCostSetting ToBoosterCost(const Product& product) {
  constexpr std::string_view increment = "purchaseInSameRoundIncrementPercentage";
  return {product.GetPropertyInt("level"), product.GetPropertyFloat("costPercentageOfGameStart"),
          product.HasProperty(increment) ? product.GetPropertyFloat(increment) : 0,
          IntOr(product, "maxNumPurchaseInSameRoundWithCostIncrement", 0)};
}

ShopScaledCoinsSetting ToShopMultiplier(const Product& product) {
  return {product.GetPropertyInt("level"), product.GetPropertyFloat("multiplier")};
}

// The tables are replaced one by one. An empty group leaves its own table alone and the rest still
// load, but an exception midway leaves the earlier tables already new.
void LoadCosts(const SettingsReader& catalog) {
  EconomySettings& economy = Settings::Economy();
  LoadByLevel(economy.gameStartCostSettings, catalog.Group(Group::GameStartGroup), ToGameStartCost);
  LoadByLevel(economy.undoCostSettings, catalog.Group(Group::UndoGroup), ToBoosterCost);
  LoadByLevel(economy.wildCardCostSettings, catalog.Group(Group::WildCardGroup), ToBoosterCost);
  LoadByLevel(economy.egpCostSettings, catalog.Group(Group::EGPGroup), ToBoosterCost);
  LoadByLevel(economy.ufoCostSettings, catalog.Group(Group::UfoGroup), ToBoosterCost);
  LoadByLevel(economy.colorBombCostSettings, catalog.Group(Group::ColorBombGroup), ToBoosterCost);
  LoadByLevel(economy.plus2CostSettings, catalog.Group(Group::Plus2Group), ToBoosterCost);
  LoadByLevel(economy.lollipopCostSettings, catalog.Group(Group::LollipopGroup), ToBoosterCost);
}

// The rows keep the catalog's order here, unlike the tables that go through LoadByLevel. The
// rewards come from the reader, so the dynamic rewards are already applied.
void LoadPostcardRewards(const SettingsReader& catalog) {
  std::vector<PostcardRewardSetting> rows;
  for (const Product& product : catalog.Group(Group::PostcardRewardGroup)) {
    rows.push_back({product.GetPropertyFloat("coinsRewardAsPercentageOfGameStart"),
                    product.GetPropertyInt("levelWithGameStartCost"), catalog.Rewards(product)});
  }
  ReplaceUnlessEmpty(Settings::Economy().postcardRewardSettings, std::move(rows));
}

// Just the first product of the group counts; without one the present setting stays.
void LoadPeriodicRewards(const SettingsReader& catalog) {
  const auto product = catalog.FirstOf(Group::PeriodicRewardGroup);
  if (!product) return;
  Settings::Economy().periodicRewardSetting = {product->GetPropertyFloat("coinsRewardAsPercentageOfGameStart"),
                                               product->GetPropertyInt("frequencySeconds")};
}

void LoadShopScaledCoins(const SettingsReader& catalog) {
  LoadByLevel(Settings::Economy().shopScaledCoinsSettings, catalog.Group(Group::ShopScaledCoinsGroup),
              ToShopMultiplier);
}

void LoadBankruptcySettings(const SettingsReader& catalog) {
  const auto product = catalog.FirstOf(Group::BankruptcyRecoveryBundleGroup);
  if (!product) return;
  // The fallbacks are the defaults of a fresh BankruptcySettings, not the values now in force. A
  // product with just min_gamerounds_day 3 therefore gives 3 and the default maximum, whatever was
  // set before.
  const BankruptcySettings usual;
  Settings::Economy().bankruptcySettings = {IntOr(*product, "min_gamerounds_day", usual.gameroundMin),
                                            IntOr(*product, "max_gamerounds_day", usual.gameroundMax)};
}

// Hands over the products themselves, so the reader's dynamic rewards don't come into play at this
// point. An empty group is passed on too rather than skipped.
void LoadTimeLimitedBoosters(const SettingsReader& catalog) {
  for (Group group : {Group::ColorBombTLBGroup, Group::FreeEntryTLBGroup, Group::UfoTLBGroup, Group::Plus2TLBGroup,
                      Group::CoinRewardTLBGroup}) {
    Settings::TimeLimitedBooster().SetupFromProductGroup(group, catalog.Group(group));
  }
}

// The target changes only if there is a reward to put in it: no product, or a product with an
// empty list, keeps the old one. A product that lacks its deliverables, with no override to step
// in, still throws from SettingsReader::Items.
void LoadFirstReward(const SettingsReader& catalog, Group group, SingleReward& target) {
  const auto product = catalog.FirstOf(group);
  const auto rewards = product ? catalog.Rewards(*product) : std::vector<SingleReward>();
  if (!rewards.empty()) target = rewards.front();
}

void LoadCardBackReplacements(const SettingsReader& catalog) {
  LoadFirstReward(catalog, Group::CardBackReplacementRewardGroup, Settings::Economy().cardBackReplacementReward);
  LoadFirstReward(catalog, Group::CardBackPartReplacementRewardGroup,
                  Settings::Economy().cardBackPartReplacementReward);
}

// PriceOf raises a negative price to zero, so -100 would make a team free to create.
void LoadTeamCreationCost(const SettingsReader& catalog) {
  const auto product = catalog.FirstOf(Group::TeamCreationCostGroup);
  if (product) Settings::Economy().teamCreationCost = PriceOf(*product);
}

// Pairs each loader with a number. The loaders are local to this file, so a new one needs an entry
// here to be reached. The numbers interleave with those of featureSteps: 40 and 90 here lie on
// either side of 50 there.
const MergeStep economySteps[] = {
    {10, LoadCosts},
    {30, LoadPostcardRewards},
    {40, LoadPeriodicRewards},
    {90, LoadShopScaledCoins},
    {100, LoadBankruptcySettings},
    {110, LoadTimeLimitedBoosters},
    {140, LoadCardBackReplacements},
    {160, LoadTeamCreationCost},
};

}  // namespace
}  // namespace economy
