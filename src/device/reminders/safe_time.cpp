/*
 * Finds a time for a reminder that respects the cooldown and the night. The wanted time is first
 * pushed to the end of the cooldown and kept if it falls by day. Otherwise the next morning, the
 * evening before and the earliest allowed time are tried in this order, and the first that fits
 * the bounds wins.
 */
#include "device/reminders/safe_time.h"

namespace device {

using base::DateTime;
using base::TimeSpan;

std::optional<DateTime> GetSafeScheduledTime(const LocalNotificationsSettings& settings, DateTime now,
                                             DateTime scheduledTime, const IReminderPlan::Bounds& bounds) {
  const auto nightfall = TimeSpan::FromHours(settings.startNighttimeInterruptionInHours);
  const auto daybreak = TimeSpan::FromHours(settings.endNighttimeInterruptionInHours);
  // Joined by "or" because the night spans midnight. With 21 and 8, both 23:00 and 03:00 are
  // night, while 21:00 and 08:00 themselves are not, so a reminder may be moved to them.
  const auto isAtNight = [&](DateTime time) { return time.TimeOfDay() > nightfall || time.TimeOfDay() < daybreak; };

  const DateTime earliest =
      bounds.checkCooldownAfterSessionEnds ? now.AddHours(settings.cooldownAfterSessionEndsInHours) : now;
  const DateTime candidate = std::max(scheduledTime, earliest);
  if (!isAtNight(candidate)) return candidate;

  const auto isAcceptable = [&](DateTime time) {
    // An absent bound is replaced by the time itself, which makes its comparison true.
    return time >= earliest && time >= bounds.activationTime.value_or(time) &&
           time <= bounds.deactivationTime.value_or(time);
  };
  const DateTime thatEvening = candidate.Date() + nightfall;
  const DateTime thatMorning = candidate.Date() + daybreak;
  // The edges of the night around the candidate. For 23:00 on the 5th they are 21:00 on the 5th
  // and 08:00 on the 6th; for 03:00 on the 5th they are 21:00 on the 4th and 08:00 on the 5th.
  const DateTime before = thatEvening > candidate ? thatEvening.AddDays(-1) : thatEvening;
  const DateTime after = candidate >= thatMorning ? thatMorning.AddDays(1) : thatMorning;
  if (isAcceptable(after)) return after;
  if (isAcceptable(before)) return before;
  if (isAcceptable(earliest) && !isAtNight(earliest)) return earliest;
  return std::nullopt;
}

}  // namespace device
