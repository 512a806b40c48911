#pragma once

#include <vector>

#include "features/daily_tasks/daily_tasks_settings.h"
#include "framework/localized_string.h"

namespace daily_tasks {

using Variants = std::vector<TaskVariant>;

ENUM(TaskType, LevelBased = 0, GameplayAction = 1, CardInteraction = 2, EconomyResource = 3);

TaskType GetTaskType(TaskVariant variant);
// Its targets are multiples of the entry fee.
bool UsesScaledTarget(TaskVariant variant);
// "Win 3 levels"
framework::LocalizedString TextOfTask(TaskVariant variant, int32_t target);

// Those that the player's level and the settings allow.
Variants GetAllImplementableVariants(bool isEarlyGame);
// As far as possible of different types, and none of the day before. The same for a player and a day on every device.
Variants SelectVariantsForDay(const Variants& implementable, int64_t coreUserId, int32_t dayIndex,
                              const Variants& previousDayVariants, int32_t tasksToSelect);

}  // namespace daily_tasks
