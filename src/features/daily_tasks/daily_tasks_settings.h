#pragma once

#include <vector>

#include "base/enum.h"
#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"

namespace daily_tasks {

ENUM(DailyTaskTier, Basic = 0, Gold = 1);
ENUM(TaskVariant, PlayLevels = 0, BeatLevels = 1, WinFirstTry = 2, MakeStreaks = 3, CardsRemaining = 4,
     DrawCardsFromStockpile = 5, ClearCardsAllLevels = 6, ClearRedCards = 7, ClearBlackCards = 8, EarnCoins = 9,
     SpendCoins = 10, PlayWithPreGameBoosters = 11, PlayWithBetUp = 12);

struct TaskLevelSettings {
  static void Describe(base::Describing<TaskLevelSettings>& type);

  // Counted from the cycle's start. For coins, in entry fees.
  int32_t targetAmount = 0;
  int32_t tokenReward = 0;
};

struct TaskVariantSettings {
  static void Describe(base::Describing<TaskVariantSettings>& type);

  const std::vector<TaskLevelSettings>& GetLevels(DailyTaskTier tier) const {
    return tier == DailyTaskTier::Gold ? goldLevels : basicLevels;
  }

  TaskVariant variant{};
  std::vector<TaskLevelSettings> basicLevels{};
  std::vector<TaskLevelSettings> goldLevels{};
};

struct RewardMilestoneSettings {
  static void Describe(base::Describing<RewardMilestoneSettings>& type);

  std::vector<rules::InventoryItem> Rewards() const;
  void OverrideReward(const std::vector<economy::SingleReward>& rewards);

  int32_t tokensRequired = 0;
  economy::SerializableItemWithQuantity reward{};
  // The catalog's. They hold unless there are none.
  std::vector<rules::InventoryItem> overridingRewards{};
};

struct DailyTasksSettings : virtual base::Object {
  using Milestones = std::vector<RewardMilestoneSettings>;

  static void Describe(base::Describing<DailyTasksSettings>& type);

  const Milestones& GetRewardMilestones(DailyTaskTier tier, bool isEarlyGame) const;
  // Null for a variant that such a cycle doesn't have.
  const TaskVariantSettings* GetVariantSettings(TaskVariant variant, bool isEarlyGame) const;

  bool isFeatureEnabled = false;
  int32_t activatesAtLevel = 13;
  // From the midnight before the cycle's start, so less than 24 counts as 24.
  int32_t cycleDurationHours = 24;
  int32_t tasksPerCycle = 3;
  // Only numbers the stages for tracking.
  int32_t levelsPerTier = 3;
  // A cycle that starts below this level takes the early lists.
  int32_t levelBreakpoint = 100;
  std::vector<TaskVariantSettings> taskVariants;
  std::vector<TaskVariantSettings> taskVariantsEarly;
  Milestones basicRewardMilestones;
  Milestones basicRewardMilestonesEarly;
  Milestones goldRewardMilestones;
  Milestones goldRewardMilestonesEarly;
};

}  // namespace daily_tasks

SETTINGS_GETTER(DailyTasks, daily_tasks::DailyTasksSettings)
