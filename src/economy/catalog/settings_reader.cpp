/*
 * Reads product groups from the catalog service and shapes them into rows and rewards for the
 * merge steps. Groups come in through Group or UnresolvedGroup, which log their size. A product's
 * rewards go through Items, where the dynamic rewards get to change what the catalog says. Table
 * and MilestonesOf build on both, so one product without deliverables makes the whole table throw,
 * unless an override supplies them.
 */
#include "economy/catalog/settings_reader.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/errors.h"

namespace economy {
namespace {

SettingsReader::Products Logged(CatalogGroupId group, SettingsReader::Products products) {
  framework::Log::Info(fmt::format("SETTINGS MERGER: Loaded product group {}: {} products found.", base::TextOf(group),
                                   products.size()));
  return products;
}

}  // namespace

// Just the amount is raised, so -5 becomes 0 and 5 stays 5.
rules::Currency PriceOf(const Product& product) {
  return product.Cost.WithAmount(std::max<int64_t>(product.Cost.Amount(), 0));
}

void WarnMissing(const std::string& id) {
  framework::ConsoleLog::Warning("No product found for " + id);
}

// The pointer leads into the caller's list, which must outlive it and stay unchanged. Of several
// products with one id, the first is found.
const Product* FindOrWarn(const SettingsReader::Products& products, const std::string& id) {
  const auto found = std::ranges::find(products, id, &Product::Id);
  if (found != products.end()) return &*found;
  WarnMissing(id);
  return nullptr;
}

// The rows' own positions are dropped: after position 3, two rows become 4 and 5. The target and
// the rows must be different tables, since growing a vector while walking it would break the loop.
void AppendAfter(int32_t position, RewardTable& target, const RewardTable& rows) {
  for (const TournamentRewardSetting& row : rows) target.push_back({++position, row.rewards});
}

SettingsReader::Products SettingsReader::Group(CatalogGroupId group) const {
  return Logged(group, catalog.GetProductGroup(group));
}

SettingsReader::Products SettingsReader::UnresolvedGroup(CatalogGroupId group) const {
  return Logged(group, catalog.GetProductGroupUnresolved(group));
}

std::optional<Product> SettingsReader::FirstOf(CatalogGroupId group) const {
  const Products products = Group(group);
  return products.empty() ? std::nullopt : std::optional(products.front());
}

std::vector<CatalogItem> SettingsReader::Items(const Product& product, std::string_view candidate) const {
  const auto* own = product.GetDeliverables(candidate.empty() ? Product::DefaultCandidate : candidate);
  // The override is asked before the check below, so that it can supply items for a product that
  // lacks the candidate. A candidate that exists but is empty is no error.
  auto items = dynamicRewards.ModifyRewards(product.Id, own ? *own : std::vector<CatalogItem>(), candidate);
  if (!own && items.empty()) throw base::InvalidDataError("The product " + product.Id + " lacks its deliverables.");
  return items;
}

SingleReward SettingsReader::FirstReward(const Product& product) const {
  const std::vector<SingleReward> rewards = Rewards(product);
  if (rewards.empty()) throw base::InvalidDataError("The product " + product.Id + " has no reward.");
  return rewards.front();
}

RewardTable SettingsReader::Table(CatalogGroupId group, std::string_view key) const {
  RewardTable rows;
  for (const Product& product : Group(group)) rows.push_back({product.GetPropertyInt(key), Rewards(product)});
  return rows;
}

SettingsReader::Milestones SettingsReader::MilestonesOf(CatalogGroupId group, std::string_view key) const {
  Milestones milestones{Table(group, key), {}};
  // Sorted first, so that numbers and values go up together. Values 50, 10 and 20 are saved as 10,
  // 20, 50 and their rows numbered 1, 2, 3: the exchange below takes each value out as it writes
  // the number over it.
  std::ranges::stable_sort(milestones.rows, {}, &TournamentRewardSetting::position);
  int32_t number = 0;
  for (TournamentRewardSetting& row : milestones.rows)
    milestones.values.push_back(std::exchange(row.position, ++number));
  return milestones;
}

}  // namespace economy
