#pragma once

#include <optional>

#include "device/reminders/local_notifications_settings.h"
#include "device/reminders/reminder.h"

namespace device {

// Moves a reminder out of the night, and past the pause after the player has left. The bounds hold only for where it is
// moved to at night. Absent if no time is acceptable. All times are local.
std::optional<base::DateTime> GetSafeScheduledTime(const LocalNotificationsSettings& settings, base::DateTime now,
                                                   base::DateTime scheduledTime, const IReminderPlan::Bounds& bounds);

}  // namespace device
