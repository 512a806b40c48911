/*
 * Answers on which days a rotating list of week masks is active, and searches day by day for the
 * next change. A time gives a week index, the index picks the mask, and the weekday is looked up
 * in it.
 */
#include "framework/calendar/event_schedule.h"

#include <algorithm>
#include <cmath>

namespace framework {
namespace {

// In single precision, as events have always been counted: the week turns about a minute before Monday.
int64_t WeekIndex(base::DateTime time) {
  constexpr double secondsToFirstMonday = 345600;
  constexpr double secondsInAWeek = 604800;
  const double weeks = ((time - base::unixEpoch).TotalSeconds() - secondsToFirstMonday) / secondsInAWeek;
  // Around week 2840 floats lie 1/4096 of a week apart, about 148 seconds, so roughly the last 74
  // seconds of a Sunday round up to the next week.
  return static_cast<int64_t>(std::floor(static_cast<float>(weeks)));
}

}  // namespace

DESCRIBE(EventScheduleConfig) {
  type.FIELD(schedule);
}

bool EventScheduleConfig::HasActivations() const {
  return std::ranges::any_of(schedule, [](DayOfWeekMask week) { return week != DayOfWeekMask::Nothing; });
}

bool EventScheduleConfig::HasDeactivations() const {
  return std::ranges::any_of(schedule, [](DayOfWeekMask week) { return week != DayOfWeekMask::All; });
}

bool EventScheduleConfig::IsActiveAt(base::DateTime time) const {
  if (schedule.empty()) return false;
  const int64_t weeks = std::ssize(schedule);
  // Times before the first Monday have a negative index, so the remainder is lifted back into
  // range.
  return HasDay(schedule[(WeekIndex(time) % weeks + weeks) % weeks], time.Weekday());
}

base::DateTime EventScheduleConfig::Lookup(base::DateTime time, bool state, int32_t direction) const {
  // Seven days for each mask cover the whole rotation; after that the pattern repeats.
  for (size_t round = 0; round < 7 * schedule.size(); ++round) {
    if (IsActiveAt(time) == state) return time.Date();
    time = time.AddDays(direction);
  }
  return base::endOfTime;
}

base::DateTime EventSchedule::Lookup(bool state, int32_t direction) const {
  if (!EverChanges()) return base::endOfTime;
  const base::DateTime today = Now().Date();
  // If the state already holds, the search must first leave the present run: with weekends only,
  // it goes from Sunday, 9 June 2024 to Monday the 10th, and from there to the next active day,
  // the 15th.
  const base::DateTime start = IsActiveNow() == state ? config->Lookup(today, !state, direction) : today;
  return config->Lookup(start, state, direction);
}

}  // namespace framework
