#pragma once

#include "contracts/economy/catalog_service.h"
#include "economy/rewards/dynamic_rewards_service.h"
#include "economy/settings/reward_tables.h"

namespace economy {

// Reads the catalog's groups as tables of settings, with the dynamic rewards applied.
class SettingsReader {
 public:
  using Products = std::vector<Product>;

  // The rows are numbered from 1, in the order of their values.
  struct Milestones {
    RewardTable rows;
    std::vector<int32_t> values;
  };

  SettingsReader(const ICatalogService& catalog, const DynamicRewardsService& dynamicRewards)
      : catalog(catalog), dynamicRewards(dynamicRewards) {}

  Products Group(CatalogGroupId group) const;
  Products UnresolvedGroup(CatalogGroupId group) const;
  std::optional<Product> FirstOf(CatalogGroupId group) const;

  // Of the default candidate, unless one is named. An error if the product lacks it and no override steps in.
  std::vector<CatalogItem> Items(const Product& product, std::string_view candidate = {}) const;
  std::vector<SingleReward> Rewards(const Product& product, std::string_view candidate = {}) const {
    return ToRewards(Items(product, candidate));
  }
  // An error if there is none.
  SingleReward FirstReward(const Product& product) const;

  // A row for each product, at the position that its property names.
  RewardTable Table(CatalogGroupId group, std::string_view key) const;
  Milestones MilestonesOf(CatalogGroupId group, std::string_view key) const;

 private:
  const ICatalogService& catalog;
  const DynamicRewardsService& dynamicRewards;
};

// The product's cost, but never less than nothing.
rules::Currency PriceOf(const Product& product);

// By its id. A warning and null if there is none.
const Product* FindOrWarn(const SettingsReader::Products& products, const std::string& id);
void WarnMissing(const std::string& id);

// The rows are numbered on from the position.
void AppendAfter(int32_t position, RewardTable& target, const RewardTable& rows);

// An empty group leaves the settings as they were.
template <class Row>
void ReplaceUnlessEmpty(std::vector<Row>& target, std::vector<Row> rows) {
  if (!rows.empty()) target = std::move(rows);
}

}  // namespace economy
