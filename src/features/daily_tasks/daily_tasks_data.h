#pragma once

#include <optional>
#include <vector>

#include "base/time.h"
#include "features/daily_tasks/task_variants.h"

namespace daily_tasks {

struct TaskDeckData {
  static void Describe(base::Describing<TaskDeckData>& type);

  int32_t GetResolvedTarget(const TaskLevelSettings& level) const;

  TaskType taskType{};
  TaskVariant variant{};
  // Within the tier. It has passed the last when the deck is completed.
  int32_t currentLevel = 0;
  // Since the cycle's start: neither a claim nor the gold tier takes any of it.
  int32_t cumulativeProgress = 0;
  bool isCompleted = false;
  // For a deck of coins, the entry fee at the cycle's start.
  int32_t resolvedTargetAmount = 0;
};

struct DailyTaskCycleData {
  static void Describe(base::Describing<DailyTaskCycleData>& type);

  // By the settings for its tier. A completed deck keeps its last level; one that the settings don't know has none.
  const TaskLevelSettings* LevelOf(const TaskDeckData& deck) const;
  int32_t LevelCountOf(const TaskDeckData& deck) const;
  int32_t TargetOf(const TaskDeckData& deck) const;
  bool IsClaimable(const TaskDeckData& deck) const;
  int32_t CompletedDecks() const;
  bool AreAllDecksCompleted() const { return CompletedDecks() == std::ssize(decks); }
  const DailyTasksSettings::Milestones& Milestones() const;
  bool IsMilestoneClaimed(int32_t index) const;
  std::vector<int32_t> ClaimableMilestones() const;

  // Takes the tokens of a claimable deck's level, and answers them.
  int32_t Claim(TaskDeckData& deck);
  // With no tokens and no claims. The decks keep their progress.
  void BeginTier(DailyTaskTier tier);

  // A local midnight.
  base::DateTime startTime{};
  DailyTaskTier currentTier{};
  std::vector<TaskDeckData> decks{};
  int32_t tokensCollected = 0;
  std::vector<int32_t> claimedRewardMilestones{};
  bool isEarlyGame = false;
};

struct DailyTasksUserData {
  static void Describe(base::Describing<DailyTasksUserData>& type);

  // Counts cycles, not the days between them.
  int32_t DayIndex = -1;
  std::optional<DailyTaskCycleData> ActiveCycle{};
  Variants PreviousDayVariants{};
};

}  // namespace daily_tasks
