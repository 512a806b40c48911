/*
 * Loads the board from the catalog and answers questions about laps. LoadDiceRoll is registered as
 * a merge step; it puts the reward rows into the economy settings and the lap goals into
 * DiceRollSettings. GetMilestoneID and NextMilestone then work on those goals alone.
 */
#include "features/dice/dice_settings.h"

#include "base/lists.h"
#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "economy/settings/economy_settings.h"
#include "kit/milestone_track.h"

namespace dice {
namespace {

using economy::CatalogGroupId;
using economy::SettingsReader;

void LoadTileRewards(const SettingsReader& catalog) {
  const SettingsReader::Products products = catalog.Group(CatalogGroupId::DiceRollTileRewardGroup);
  economy::RewardTable rows;
  for (const economy::Product& product : products) {
    if (product.HasProperty("tile")) rows.push_back({product.GetPropertyInt("tile"), catalog.Rewards(product)});
  }
  // Unlike the milestones, an empty group keeps the tile rewards that are already there. Products
  // without a tile property are skipped, and too few rows keep the event from starting.
  if (!products.empty()) Settings::Economy().diceRollTileRewardSettings = std::move(rows);
}

// An empty group means that there are no milestones.
void LoadDiceRoll(const SettingsReader& catalog) {
  const auto milestones = catalog.MilestonesOf(CatalogGroupId::DiceRollMilestoneRewardGroup, "laps");
  Settings::Economy().diceRollMilestoneRewardSettings = milestones.rows;
  Settings::DiceRollSettings().milestones = milestones.values;
  LoadTileRewards(catalog);
}

const economy::MergeStep step(200, LoadDiceRoll);

}  // namespace

SETTINGS_SECTION(DiceRollSettings, "diceRollSettings");

DESCRIBE(DiceRollLevelRewards) {
  type.FIELD(difficulty).FIELD(numberOfDices);
}

DESCRIBE(DiceRollSettings) {
  type.FIELD(featureEnabled).FIELD(availableFromLevel).FIELD(scheduleConfig).FIELD(milestones).FIELD(levelRewards);
  type.FIELD(tokensUpsellConfig).FIELD(tokenReplacementEnabled);
}

int32_t DiceRollSettings::GetLevelReward(levels::LevelDifficulty difficulty) const {
  const auto* row = base::FindBy(levelRewards, &DiceRollLevelRewards::difficulty, difficulty);
  return row ? row->numberOfDices : 1;
}

// With goals at 1, 2 and 4 laps, three laps give 2, which is also the index of the goal 4.
int32_t DiceRollSettings::GetMilestoneID(int32_t laps) const {
  return kit::MilestoneTrack::OfGoals(milestones).ReachedCount(laps);
}

// Four laps give 3 there, which is no index any more, so the answer is empty. The same holds
// without milestones.
std::optional<int32_t> DiceRollSettings::NextMilestone(int32_t laps) const {
  const int32_t next = GetMilestoneID(laps);
  return next < std::ssize(milestones) ? std::optional(milestones[next]) : std::nullopt;
}

}  // namespace dice
