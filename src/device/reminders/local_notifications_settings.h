#pragma once

#include <cstdint>

#include "base/object.h"
#include "contracts/settings.h"

namespace device {

struct LocalNotificationsSettings : virtual base::Object {
  static void Describe(base::Describing<LocalNotificationsSettings>& type);

  bool canScheduleInactivityNotifications = true;
  bool canScheduleFTUENotifications = true;
  bool canScheduleTimerBasedNotifications = true;

  // Hours of the day.
  int32_t inactivityScheduleTimeInHours = 18;
  int32_t dailyGiftScheduleTimeInHours = 11;
  int32_t dailyLoginStreakScheduleTimeInHours = 20;
  int32_t dailyTasksMorningScheduleTimeInHours = 9;
  int32_t dailyTasksEveningScheduleTimeInHours = 19;
  int32_t treatTrailMorningScheduleTimeInHours = 9;
  int32_t treatTrailEveningScheduleTimeInHours = 19;
  int32_t startNighttimeInterruptionInHours = 21;
  int32_t endNighttimeInterruptionInHours = 8;

  // Before an event's end, and after its start.
  int32_t timerBasedEndingOffsetTimeToScheduleInHours = 4;
  int32_t timerBasedStartedOffsetTimeToScheduleInHours = 4;
  // No reminder comes sooner after the player has left.
  int32_t cooldownAfterSessionEndsInHours = 1;
};

}  // namespace device

SETTINGS_GETTER(LocalNotifications, device::LocalNotificationsSettings)
