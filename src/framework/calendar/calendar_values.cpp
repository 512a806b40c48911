/*
 * Converts the calendar's stored values and does its arithmetic on weeks and days. Intervals are
 * kept as Unix timestamps and months as names, and both are turned back when read. The week
 * functions rest on DaysFrom, which counts how many days one weekday comes after another.
 */
#include "framework/calendar/calendar_values.h"

#include <algorithm>

#include "base/errors.h"
#include "base/type.h"
#include "framework/logging.h"

namespace framework {

DESCRIBE(SerializableDateTimeInterval) {
  type.FIELD(start).FIELD(end);
}

DESCRIBE(DayTime) {
  type.Add<&DayTime::Day>("day").Add<&DayTime::Hour>("hour").Add<&DayTime::Minute>("minute");
}

DESCRIBE(SerializableMonth) {
  type.FIELD(monthName);
}

// Both ends are marked as UTC so that storing them shifts neither by a time zone.
SerializableDateTimeInterval::SerializableDateTimeInterval()
    : SerializableDateTimeInterval(DateTimeInterval{base::DateTime::Min().WithKind(base::DateKind::Utc),
                                                    base::DateTime::Max().WithKind(base::DateKind::Utc)}) {}

SerializableDateTimeInterval::SerializableDateTimeInterval(const DateTimeInterval& interval)
    : start(base::UnixTimestamp::FromDateTime(interval.Start)), end(base::UnixTimestamp::FromDateTime(interval.End)) {}

Month SerializableMonth::Value() const {
  if (const auto month = base::Parse<Month>(monthName)) return *month;
  ConsoleLog::Error("No month '" + monthName + "' in month enum.");
  return Month::January;
}

Week ToWeek(base::DateTime time) {
  // 4 January is always in week 1, so the Monday on or before it begins that week.
  const auto fourthOfJanuary = base::DateTime::Of(time.Year(), 1, 4);
  const auto firstMonday = fourthOfJanuary.AddDays(-DaysFrom(fourthOfJanuary.Weekday(), base::DayOfWeek::Monday));
  // Goes back one year at most, as 31 December is never before its own year's first Monday.
  if (time < firstMonday) return ToWeek(base::DateTime::Of(time.Year() - 1, 12, 31));
  return {(time - firstMonday).Days() / 7 + 1};
}

int32_t DaysUntil(base::DayOfWeek current, base::DayOfWeek target) {
  return 7 - DaysFrom(current, target);
}

int32_t DaysFrom(base::DayOfWeek current, base::DayOfWeek start) {
  // Adding 7 keeps the remainder from going negative: Sunday from Monday is (0 - 1 + 7) % 7 = 6.
  return (static_cast<int32_t>(current) - static_cast<int32_t>(start) + 7) % 7;
}

int64_t SecondsUntilEndOfDay(base::DayOfWeek target, const base::ITimeProvider& timeProvider) {
  const base::DateTime now = timeProvider.UtcNow();
  // One more day reaches the midnight that ends the target: from Wednesday to Monday is 5, so the
  // end is 6 days after today's midnight.
  const base::DateTime end = now.Date().AddDays(DaysFrom(target, now.Weekday()) + 1);
  return (end - now).ticks / base::ticksPerSecond;
}

base::TimeSpan TimeUntil(const base::ITimeProvider& timeProvider, base::DateTime utcTime) {
  if (utcTime.kind != base::DateKind::Utc) throw base::Error("Parameter 'utcTime' must be in UTC.");
  return std::max(utcTime - timeProvider.UtcNow(), base::TimeSpan::Zero());
}

}  // namespace framework
