/*
 * Keeps the tables that the tower draws from: weighted rewards for each floor and the price of a
 * bribe by retry count. The shipped lists become maps at the first use, and the two catalog
 * loaders replace or add single entries through Override. Validate should pass before a climb,
 * because the draw and the price expect their tables to be there.
 */
#include "features/tower/tower_settings.h"

#include <algorithm>

#include "base/json.h"
#include "base/random.h"
#include "base/text.h"
#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"

namespace tower {
namespace {

using economy::CatalogGroupId;
using economy::Product;
using economy::RewardType;
using economy::SettingsReader;
using economy::WeightReward;

constexpr size_t cardsInARow = 4;

// Two shipped entries with one key are an error here, while Override simply replaces the earlier
// one.
template <class Config>
std::map<int32_t, Config> KeyedBy(int32_t Config::* key, const std::vector<Config>& configs) {
  std::map<int32_t, Config> keyed;
  for (const Config& config : configs) {
    if (!keyed.emplace(config.*key, config).second) {
      throw base::InvalidDataError(fmt::format("[DeredIrUravedi] Two entries for {}.", config.*key));
    }
  }
  return keyed;
}

bool IsTroll(const WeightReward& entry) {
  return entry.type == RewardType::None;
}

// After a bribe the troll is out of the draw, so something else must weigh.
bool IsPlayable(const DeredIrUravediFloorConfig& floor) {
  const auto canBeWon = [](const WeightReward& entry) { return !IsTroll(entry) && entry.weight > 0; };
  // Weights of 5 for the troll and 0, 0, 1 for the rest pass; 5 and 0, 0, 0 do not.
  return floor.rewards.size() >= cardsInARow && std::ranges::any_of(floor.rewards, canBeWon);
}

struct WeightPayload {
  static void Describe(base::Describing<WeightPayload>& type) { type.FIELD(weight); }

  int32_t weight = 0;
};

DeredIrUravediFloorConfig ToFloor(const SettingsReader& catalog, const Product& product) {
  DeredIrUravediFloorConfig floor{product.GetPropertyInt("floor")};
  for (const economy::CatalogItem& item : catalog.Items(product)) {
    // An item without a payload weighs 0: it is in the table but cannot be drawn.
    const int32_t weight = base::IsBlank(item.payload) ? 0 : base::FromJson<WeightPayload>(item.payload).weight;
    floor.rewards.emplace_back(economy::ToRewardType(item.itemType), item.amount, weight);
  }
  return floor;
}

void LoadTowerFloors(const SettingsReader& catalog) {
  for (const Product& product : catalog.Group(CatalogGroupId::DeredIrUravediFloorGroup)) {
    // One try for each product, so a bad one is logged and the others still load. ToFloor finishes
    // before Override, so a floor that cannot be read keeps its earlier table.
    try {
      if (product.HasProperty("floor")) Settings::Tower().Override(ToFloor(catalog, product));
    } catch (const base::Error&) {
      framework::ConsoleLog::Error(base::FullText(std::current_exception()));
    }
  }
}

void LoadTowerTrolls(const SettingsReader& catalog) {
  for (const Product& product : catalog.Group(CatalogGroupId::DeredIrUravediTrollGroup)) {
    if (!product.HasProperty("retry")) continue;
    const auto price = static_cast<int32_t>(economy::PriceOf(product).Amount());
    Settings::Tower().Override(DeredIrUravediTrollConfig{product.GetPropertyInt("retry"), price});
  }
}

const economy::MergeStep steps[] = {{250, LoadTowerFloors}, {260, LoadTowerTrolls}};

}  // namespace

SETTINGS_SECTION(DeredIrUravediSettings);

DESCRIBE(DeredIrUravediFloorConfig) {
  type.FIELD(floor).FIELD(rewards);
}

DESCRIBE(DeredIrUravediTrollConfig) {
  type.FIELD(retry).FIELD(price);
}

DESCRIBE(DeredIrUravediSettings) {
  type.FIELD(floors).FIELD(trolls).FIELD(sorting);
}

// Built once, so later changes to floors are not seen. Override comes through here too, which puts
// the shipped table in place before an entry replaces part of it. If two entries clash, nothing is
// stored and the next call throws again.
std::map<int32_t, DeredIrUravediFloorConfig>& DeredIrUravediSettings::FloorConfigs() {
  if (!floorConfigs) floorConfigs = KeyedBy(&DeredIrUravediFloorConfig::floor, floors);
  return *floorConfigs;
}

std::map<int32_t, DeredIrUravediTrollConfig>& DeredIrUravediSettings::TrollConfigs() {
  if (!trollConfigs) trollConfigs = KeyedBy(&DeredIrUravediTrollConfig::retry, trolls);
  return *trollConfigs;
}

// Floors count from 1 and must have no gap up to floorCount; higher ones are not looked at.
// GetPrice needs at least one price, hence the last test.
bool DeredIrUravediSettings::Validate(int32_t floorCount) {
  for (int32_t floor = 1; floor <= floorCount; ++floor) {
    const auto found = FloorConfigs().find(floor);
    if (found == FloorConfigs().end() || !IsPlayable(found->second)) {
      framework::Log::Info(fmt::format("[DeredIrUravedi] Floor {0} config is MISCONFIGURED!", floor));
      return false;
    }
  }
  return !TrollConfigs().empty();
}

std::vector<FloorEntry> DeredIrUravediSettings::GetRewards(int32_t floor) {
  std::vector<FloorEntry> entries;
  if (!FloorConfigs().contains(floor)) return entries;
  for (const WeightReward& entry : FloorConfigs().at(floor).rewards) {
    // The size before the insertion is the index, the same place that GetRandomReward returns.
    entries.push_back({static_cast<int32_t>(entries.size()), entry});
  }
  return entries;
}

std::vector<int32_t> DeredIrUravediSettings::GetCamps() {
  std::vector<int32_t> camps;
  for (const auto& [floor, config] : FloorConfigs()) {
    // A troll that weighs 0 still keeps a floor from being a camp.
    if (std::ranges::none_of(config.rewards, &IsTroll)) camps.push_back(floor);
  }
  return camps;
}

std::optional<FloorEntry> DeredIrUravediSettings::GetTroll(int32_t floor) {
  const std::vector<FloorEntry> entries = GetRewards(floor);
  const auto troll = std::ranges::find_if(entries, &FloorEntry::IsTroll);
  return troll == entries.end() ? std::nullopt : std::optional(*troll);
}

// The floor must exist, or at() throws. With weights of 50 for the troll and 30, 20, 0 for the
// rest, the 30 has 3 chances in 10 with the troll admitted and 3 in 5 without.
std::optional<FloorEntry> DeredIrUravediSettings::GetRandomReward(int32_t floor, base::IRandom& random,
                                                                  bool admitsTroll) {
  const std::vector<WeightReward>& table = FloorConfigs().at(floor).rewards;
  const auto weightOf = [admitsTroll](const WeightReward& entry) {
    return admitsTroll || !IsTroll(entry) ? std::max(entry.weight, 0) : 0;
  };
  const auto place = static_cast<int32_t>(base::PickWeighted(table, weightOf, random));
  if (place < 0) return {};
  return FloorEntry{place, table[place]};
}

// Takes the highest key that is not above the count. With keys 1, 3 and 5, a count of 4 finds 5
// and steps back to 3, and a count of 7 gets the price of 5. A count of 0 or less gets the first
// price. The map must not be empty.
economy::SingleReward DeredIrUravediSettings::GetPrice(int32_t retryCount) {
  const auto& prices = TrollConfigs();
  auto above = retryCount <= 0 ? std::next(prices.begin()) : prices.upper_bound(retryCount);
  if (above == prices.begin()) above = prices.end();
  return {RewardType::ScaledCoins, std::prev(above)->second.price};
}

// A type that is not listed gets the size of the list and so ranks after all that are.
size_t DeredIrUravediSettings::RankOf(RewardType type) const {
  return std::ranges::find(sorting, type) - sorting.begin();
}

}  // namespace tower
