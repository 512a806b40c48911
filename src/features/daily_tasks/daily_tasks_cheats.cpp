#include <fmt/format.h>

#include "features/daily_tasks/daily_tasks_service.h"
#include "framework/console/command_set.h"

namespace daily_tasks {
namespace {

DailyTasksService& Tasks() {
  return Services::DailyTasks();
}

size_t DeckCount() {
  return Tasks().ActiveCycle() ? Tasks().ActiveCycle()->decks.size() : 0;
}

void ChangeCycle(const std::function<void(DailyTaskCycleData&)>& change) {
  Tasks().Tamper([&change](DailyTasksUserData& data) {
    if (data.ActiveCycle) change(*data.ActiveCycle);
  });
}

void ForceExpireCycle() {
  const base::DateTime now = Services::TimeProvider().Now();
  const int32_t days = std::max((Settings::DailyTasks().cycleDurationHours + 23) / 24, 1);
  ChangeCycle([&](DailyTaskCycleData& cycle) { cycle.startTime = now.Date().AddDays(-days); });
}

void ForceCompleteTask(size_t index) {
  if (index >= DeckCount()) return;
  const TaskDeckData& deck = Tasks().ActiveCycle()->decks[index];
  Tasks().TrackProgress(deck.variant, Tasks().ActiveCycle()->TargetOf(deck) - deck.cumulativeProgress);
}

void ForceCompleteAllTasks() {
  for (size_t index = 0; index < DeckCount(); ++index) ForceCompleteTask(index);
}

void ClaimAllTasks() {
  for (size_t index = 0; index < DeckCount(); ++index) {
    while (Tasks().IsTaskClaimable(index)) Tasks().ClaimTask(index);
  }
}

void CompleteBasicTier() {
  if (Tasks().IsGoldTierUnlocked()) return;
  for (ForceCompleteAllTasks(); Tasks().UnclaimedTaskCount() > 0; ForceCompleteAllTasks()) ClaimAllTasks();
  Tasks().CheckTierTransition();
}

std::string GetStatusString() {
  if (!Tasks().IsFeatureAvailable()) return "[DailyTasks] Feature not available";
  if (!Tasks().ActiveCycle()) return "[DailyTasks] No active cycle";
  const DailyTaskCycleData& cycle = *Tasks().ActiveCycle();
  std::string status = fmt::format("Day: {}, Tier: {}, Tokens: {}\nRemaining: {}\nUnclaimed Tasks: {}\n",
                                   Tasks().DayIndex(), base::TextOf(cycle.currentTier), cycle.tokensCollected,
                                   base::TextOf(Tasks().RemainingTime()), Tasks().UnclaimedTaskCount());
  for (const TaskDeckData& deck : cycle.decks) {
    status += fmt::format("  {}: Lvl {}, {}/{}\n", base::TextOf(deck.variant), deck.currentLevel,
                          deck.cumulativeProgress, cycle.TargetOf(deck));
  }
  return status;
}

const framework::CommandSet cheats("DailyTasksCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  const auto cheat = [&add](const std::string& name, std::function<void()> run) {
    add.Button(name, std::move(run)).Guarded(name);
  };
  add.Group("Daily Tasks");
  cheat("TryStartNewDay", [] { Tasks().TryStartNewDay(); });
  cheat("ResetData", [] { Tasks().Tamper([](DailyTasksUserData& data) { data = {}; }); });
  cheat("ForceExpireCycle", &ForceExpireCycle);
  for (size_t index = 0; index < 3; ++index) {
    cheat(fmt::format("ForceCompleteTask {}", index), [index] { ForceCompleteTask(index); });
    cheat(fmt::format("ClaimTask {}", index), [index] { Tasks().ClaimTask(index); });
  }
  cheat("ForceCompleteAllTasks", &ForceCompleteAllTasks);
  cheat("ClaimAllTasks", &ClaimAllTasks);
  cheat("GrantTokens 10", [] { ChangeCycle([](DailyTaskCycleData& cycle) { cycle.tokensCollected += 10; }); });
  cheat("ForceUnlockGoldTier", [] {
    if (!Tasks().IsGoldTierUnlocked()) ChangeCycle([](auto& cycle) { cycle.BeginTier(DailyTaskTier::Gold); });
  });
  cheat("ResetTaskProgress", [] { ChangeCycle([](auto& cycle) { cycle.BeginTier(DailyTaskTier::Basic); }); });
  cheat("CompleteBasicTier", &CompleteBasicTier);
  add.Command("dailytasks", "Shows the day's tasks.", {}, [](const auto&) { return GetStatusString(); });
});

}  // namespace
}  // namespace daily_tasks
