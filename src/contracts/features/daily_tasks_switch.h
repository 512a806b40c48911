#pragma once

#include "base/question.h"

namespace daily_tasks {

// While daily tasks are switched on, there are no quests.
inline base::Question<bool()> areDailyTasksSwitchedOn{"daily_tasks", [] { return false; }};

}  // namespace daily_tasks
