#pragma once

#include <cstdint>
#include <string>

#include "base/clock.h"
#include "base/enum.h"

namespace framework {

ENUM(Month, January = 1, February, March, April, May, June, July, August, September, October, November, December);

struct DateTimeInterval {
  // Both ends are inside.
  bool IsInInterval(base::DateTime time) const { return Start <= time && time <= End; }
  // Whether an event of that time may have ended then. It is seen to end late, when somebody comes home. But a date
  // more than a day outside its time was wrong, or has been since.
  bool MayHaveEndedAt(base::DateTime time) const { return Start <= time && time <= End.AddDays(1); }

  base::DateTime Start;
  base::DateTime End;
};

// Stored in whole Unix seconds. A new one holds all of time.
class SerializableDateTimeInterval {
 public:
  static void Describe(base::Describing<SerializableDateTimeInterval>& type);

  SerializableDateTimeInterval();
  SerializableDateTimeInterval(const DateTimeInterval& interval);

  DateTimeInterval Value() const { return {start.ToDateTime(), end.ToDateTime()}; }
  operator DateTimeInterval() const { return Value(); }

 private:
  base::UnixTimestamp start;
  base::UnixTimestamp end;
};

// What the day counts from is up to the user.
struct DayTime {
  static void Describe(base::Describing<DayTime>& type);
  auto operator<=>(const DayTime&) const = default;

  int32_t Day = 0;
  int32_t Hour = 0;
  int32_t Minute = 0;
};
using SerializableDayTime = DayTime;

// Stored by name.
class SerializableMonth {
 public:
  static void Describe(base::Describing<SerializableMonth>& type);

  SerializableMonth(Month month = Month::January) : monthName(base::TextOf(month)) {}

  // A name that is no month's is logged and read as January.
  Month Value() const;
  operator Month() const { return Value(); }

 private:
  std::string monthName;
};

struct Week {
  auto operator<=>(const Week&) const = default;
  int32_t Number = 0;
};

struct Year {
  auto operator<=>(const Year&) const = default;
  int32_t Number = 0;
};

// Weeks begin on Monday, and week 1 is the first with four days in the year. The end of December may be week 53.
Week ToWeek(base::DateTime time);
inline Week ToWeek(int64_t unixSeconds) {
  return ToWeek(base::DateTime::FromUnixSeconds(unixSeconds));
}
inline Year ToYear(base::DateTime time) {
  return {time.Year()};
}
inline Year ToYear(int64_t unixSeconds) {
  return ToYear(base::DateTime::FromUnixSeconds(unixSeconds));
}

// 1 to 7.
int32_t DaysUntil(base::DayOfWeek current, base::DayOfWeek target);
// 0 to 6.
int32_t DaysFrom(base::DayOfWeek current, base::DayOfWeek start);
// In UTC. Today counts when it is the target.
int64_t SecondsUntilEndOfDay(base::DayOfWeek target, const base::ITimeProvider& timeProvider);
// Zero for the past.
base::TimeSpan TimeUntil(const base::ITimeProvider& timeProvider, base::DateTime utcTime);

}  // namespace framework
