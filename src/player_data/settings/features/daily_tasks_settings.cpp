/*
 * Describes the daily task settings for reading and writing, and picks the rows that apply to a
 * tier, a variant and the early game. The early game has lists of its own, and an empty one is not
 * filled from the ordinary list.
 */
#include "player_data/settings/features/daily_tasks_settings.h"

#include <algorithm>

#include "base/type.h"

namespace player_data {

DESCRIBE(TaskLevelSettings) {
  type.FIELD(targetAmount).FIELD(tokenReward);
}

DESCRIBE(TaskVariantSettings) {
  type.FIELD(variant).FIELD(basicLevels).FIELD(goldLevels);
}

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
  // Overriding rewards replace the configured one and are not added to it. They are not among the
  // described fields above.
  return overridingRewards.empty() ? std::vector{reward.ToItem()} : overridingRewards;
}

void RewardMilestoneSettings::OverrideReward(const std::vector<economy::SingleReward>& rewards) {
  // Each call replaces the rewards of the last one, and an empty list brings the configured reward
  // back.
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

const TaskVariantSettings* DailyTasksSettings::GetVariantSettings(TaskVariant variant, bool isEarlyGame) const {
  const std::vector<TaskVariantSettings>& variants = isEarlyGame ? taskVariantsEarly : taskVariants;
  const auto found = std::ranges::find(variants, variant, &TaskVariantSettings::variant);
  // The pointer leads into the settings' own list, so it holds only while that list is unchanged.
  // Callers must expect null for a variant without a row.
  return found == variants.end() ? nullptr : &*found;
}

}  // namespace player_data
