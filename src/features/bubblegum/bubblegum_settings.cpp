/*
 * Fills the bubblegum event's settings from the product catalog and describes their fields by
 * name. The merge step runs LoadBubblegumEvent, which puts the milestone and rank rewards into the
 * shared economy settings and the milestone values into the event's own. Each reward row pairs one
 * rank with one product's rewards, so a product for several ranks is spread over several rows.
 */
#include "features/bubblegum/bubblegum_settings.h"

#include "base/lists.h"
#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "economy/settings/economy_settings.h"

namespace bubblegum {
namespace {

using economy::CatalogGroupId;
using economy::Product;
using economy::SettingsReader;

// No event has more players; a wider range is a slip that would fill the memory.
constexpr int64_t widestRankRange = 10'000;

// A single "rank" wins over a range. The range includes both ends, so 2 to 4 gives {2, 3, 4}; half
// a range, or a last rank below the first, gives none.
std::vector<int32_t> RanksOf(const Product& product) {
  if (product.HasProperty("rank")) return {product.GetPropertyInt("rank")};
  if (!product.HasProperty("rank-min") || !product.HasProperty("rank-max")) return {};
  const int64_t first = product.GetPropertyInt("rank-min");
  const int64_t last = product.GetPropertyInt("rank-max");
  // Taken in 64 bits, the difference of two 32-bit ends can't overflow.
  if (last - first > widestRankRange) throw base::InvalidDataError(product.Id + " has too many ranks.");
  std::vector<int32_t> ranks;
  for (int64_t rank = first; rank <= last; ++rank) ranks.push_back(static_cast<int32_t>(rank));
  return ranks;
}

void LoadRankRewards(const SettingsReader& catalog) {
  const SettingsReader::Products products = catalog.Group(CatalogGroupId::BubblegumEventRankRewardGroup);
  economy::RewardTable rows;
  for (const Product& product : products) {
    for (const int32_t rank : RanksOf(product)) rows.push_back({rank, catalog.Rewards(product)});
  }
  // Unlike the milestones, rank rewards that were set earlier stay when the group is empty.
  if (!products.empty()) Settings::Economy().bubblegumEventRankRewardSettings = std::move(rows);
}

// An empty group means that there are no milestones.
void LoadBubblegumEvent(const SettingsReader& catalog) {
  const auto milestones = catalog.MilestonesOf(CatalogGroupId::BubblegumEventMilestoneProductGroup, "milestone");
  Settings::Economy().bubblegumEventMilestoneRewardSettings = milestones.rows;
  Settings::BubblegumEventSettings().milestones = milestones.values;
  LoadRankRewards(catalog);
}

const economy::MergeStep step(170, LoadBubblegumEvent);

}  // namespace

SETTINGS_SECTION(BubblegumEventSettings, "bubblegumEventSettings");

DESCRIBE(BubblegumEventLevelRewards) {
  type.FIELD(difficulty).FIELD(numberOfBubblegum);
}

DESCRIBE(BubblegumEventSettings) {
  type.FIELD(featureEnabled).FIELD(availableFromLevel).FIELD(schedule).FIELD(milestones).FIELD(levelRewards);
}

int32_t BubblegumEventSettings::GetLevelReward(levels::LevelDifficulty difficulty) const {
  const auto* row = base::FindBy(levelRewards, &BubblegumEventLevelRewards::difficulty, difficulty);
  return row ? row->numberOfBubblegum : 1;
}

}  // namespace bubblegum
