#pragma once

#include "features/daily_tasks/daily_tasks_service.h"

namespace daily_tasks {

// Puts these in place of the day's decks, with no progress.
inline void DealDecks(const Variants& variants) {
  Services::DailyTasks().Tamper([&variants](DailyTasksUserData& data) {
    std::vector<TaskDeckData>& decks = data.ActiveCycle.value().decks;
    decks.clear();
    for (const TaskVariant variant : variants) decks.push_back({GetTaskType(variant), variant});
  });
  // That gives decks of coins their targets.
  Services::DailyTasks().TryStartNewDay();
}

}  // namespace daily_tasks
