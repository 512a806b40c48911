/*
 * Describes the fields of the daily tasks settings, lays the catalog's rewards over the
 * milestones, and looks up what a cycle of a given tier and stage of the game uses. The catalog's
 * rewards are kept beside the configured one, so a milestone that the catalog leaves out still
 * pays its own. Only rewards are overridden; the tokens that a milestone requires stay as
 * configured.
 */
#include "features/daily_tasks/daily_tasks_settings.h"

#include <algorithm>

#include "base/text.h"
#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "framework/logging.h"

namespace daily_tasks {
namespace {

// Rows go to milestones by rank, not by their number: products 1, 2 and 3 fill indices 0, 1 and 2,
// and so would 0, 1 and 2. Products 1 and 3 alone would fill indices 0 and 1. Surplus rows are
// dropped, and surplus milestones keep what they have.
void OverrideRewards(DailyTasksSettings::Milestones& milestones, economy::RewardTable rows) {
  std::ranges::stable_sort(rows, {}, &economy::TournamentRewardSetting::position);
  for (size_t index = 0; index < std::min(milestones.size(), rows.size()); ++index) {
    milestones[index].OverrideReward(rows[index].rewards);
  }
}

// The products are named by tier and milestone: DailyTasksGold2.
void LoadGroup(const economy::SettingsReader& catalog, economy::CatalogGroupId group,
               DailyTasksSettings::Milestones& basicMilestones, DailyTasksSettings::Milestones& goldMilestones) {
  economy::RewardTable basic;
  economy::RewardTable gold;
  for (const economy::Product& product : catalog.Group(group)) {
    const bool isGold = product.Id.starts_with("DailyTasksGold");
    // Takes the digits after the last character that isn't one: "DailyTasksGold2" gives "2". A
    // name without digits at its end leaves an empty text.
    const auto milestone = base::ParseInt32(product.Id.substr(product.Id.find_last_not_of("0123456789") + 1));
    if (milestone && (isGold || product.Id.starts_with("DailyTasksBasic"))) {
      (isGold ? gold : basic).push_back({*milestone, catalog.Rewards(product)});
    } else {
      // Only this product is skipped, and the rest of the group still loads.
      framework::Log::Warning("Could not parse daily tasks tier from product ID: " + product.Id);
    }
  }
  OverrideRewards(basicMilestones, std::move(basic));
  OverrideRewards(goldMilestones, std::move(gold));
}

const economy::MergeStep rewardsOfTheCatalog(290, [](const economy::SettingsReader& catalog) {
  using enum economy::CatalogGroupId;
  DailyTasksSettings& tasks = Settings::DailyTasks();
  // Both groups use the same product names, so the group alone decides between the regular and the
  // early lists.
  LoadGroup(catalog, DailyTasksRewardGroup, tasks.basicRewardMilestones, tasks.goldRewardMilestones);
  LoadGroup(catalog, DailyTasksRewardGroupEarly, tasks.basicRewardMilestonesEarly, tasks.goldRewardMilestonesEarly);
});

}  // namespace

DESCRIBE(TaskLevelSettings) {
  type.FIELD(targetAmount).FIELD(tokenReward);
}

DESCRIBE(TaskVariantSettings) {
  type.FIELD(variant).FIELD(basicLevels).FIELD(goldLevels);
}

// The overriding rewards aren't described here, as they come only from OverrideReward.
DESCRIBE(RewardMilestoneSettings) {
  type.FIELD(tokensRequired).FIELD(reward);
}

DESCRIBE(DailyTasksSettings) {
  type.FIELD(isFeatureEnabled).FIELD(activatesAtLevel).FIELD(cycleDurationHours).FIELD(tasksPerCycle);
  type.FIELD(levelsPerTier).FIELD(levelBreakpoint).FIELD(taskVariants).FIELD(taskVariantsEarly);
  type.FIELD(basicRewardMilestones).FIELD(basicRewardMilestonesEarly);
  type.FIELD(goldRewardMilestones).FIELD(goldRewardMilestonesEarly);
}
SETTINGS_SECTION(DailyTasksSettings);

std::vector<rules::InventoryItem> RewardMilestoneSettings::Rewards() const {
  return overridingRewards.empty() ? std::vector{reward.ToItem()} : overridingRewards;
}

// Clearing first lets a repeated merge replace the rewards instead of adding to them. An empty
// list brings the configured reward back.
void RewardMilestoneSettings::OverrideReward(const std::vector<economy::SingleReward>& rewards) {
  overridingRewards.clear();
  for (const economy::SingleReward& one : rewards) {
    overridingRewards.push_back({economy::ToItemType(one.type), one.amount});
  }
}

const DailyTasksSettings::Milestones& DailyTasksSettings::GetRewardMilestones(DailyTaskTier tier,
                                                                              bool isEarlyGame) const {
  if (tier == DailyTaskTier::Gold) return isEarlyGame ? goldRewardMilestonesEarly : goldRewardMilestones;
  return isEarlyGame ? basicRewardMilestonesEarly : basicRewardMilestones;
}

// The pointer leads into the settings' own list, so it must not be kept across a change of that
// list.
const TaskVariantSettings* DailyTasksSettings::GetVariantSettings(TaskVariant variant, bool isEarlyGame) const {
  const std::vector<TaskVariantSettings>& variants = isEarlyGame ? taskVariantsEarly : taskVariants;
  const auto found = std::ranges::find(variants, variant, &TaskVariantSettings::variant);
  return found == variants.end() ? nullptr : &*found;
}

}  // namespace daily_tasks
