#pragma once
// Durations and dates, counted in ticks of 100 ns. What time it is says base/clock.h.

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "base/describe_fwd.h"
#include "base/enum.h"

namespace base {

inline constexpr int64_t ticksPerMillisecond = 10'000;
inline constexpr int64_t ticksPerSecond = 1000 * ticksPerMillisecond;
inline constexpr int64_t ticksPerMinute = 60 * ticksPerSecond;
inline constexpr int64_t ticksPerHour = 60 * ticksPerMinute;
inline constexpr int64_t ticksPerDay = 24 * ticksPerHour;

// Stored as {"ticks": n}.
struct TimeSpan {
  static void Describe(Describing<TimeSpan>& type);

  // To the nearest millisecond, halves away from zero; an OverflowError beyond the range.
  static TimeSpan FromMilliseconds(double milliseconds);
  static TimeSpan FromSeconds(double seconds) { return FromMilliseconds(seconds * 1000); }
  static TimeSpan FromMinutes(double minutes) { return FromMilliseconds(minutes * 60'000); }
  static TimeSpan FromHours(double hours) { return FromMilliseconds(hours * 3'600'000); }
  static TimeSpan FromDays(double days) { return FromMilliseconds(days * 86'400'000); }
  static constexpr TimeSpan Zero() { return {}; }
  static constexpr TimeSpan Max() { return {INT64_MAX}; }
  // Reads what TextOf writes.
  static std::optional<TimeSpan> Parse(std::string_view text);

  // The components, each cut toward zero.
  int32_t Days() const { return static_cast<int32_t>(ticks / ticksPerDay); }
  int32_t Hours() const { return static_cast<int32_t>(ticks / ticksPerHour % 24); }
  int32_t Minutes() const { return static_cast<int32_t>(ticks / ticksPerMinute % 60); }
  int32_t Seconds() const { return static_cast<int32_t>(ticks / ticksPerSecond % 60); }
  int32_t Milliseconds() const { return static_cast<int32_t>(ticks / ticksPerMillisecond % 1000); }

  double TotalDays() const { return static_cast<double>(ticks) / ticksPerDay; }
  double TotalHours() const { return static_cast<double>(ticks) / ticksPerHour; }
  double TotalMinutes() const { return static_cast<double>(ticks) / ticksPerMinute; }
  double TotalSeconds() const { return static_cast<double>(ticks) / ticksPerSecond; }
  double TotalMilliseconds() const { return static_cast<double>(ticks) / ticksPerMillisecond; }

  // An OverflowError beyond the range.
  TimeSpan operator+(TimeSpan other) const;
  TimeSpan operator-(TimeSpan other) const;
  TimeSpan operator*(int64_t factor) const;
  TimeSpan operator-() const { return Zero() - *this; }
  TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
  TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
  auto operator<=>(const TimeSpan&) const = default;

  int64_t ticks = 0;
};

enum class DateKind { Unspecified, Utc, Local };

ENUM(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday);

// A clock reading since 0001-01-01. Comparing and subtracting ignore the kind. Stored as {"ticks": n}, without it.
struct DateTime {
  static void Describe(Describing<DateTime>& type);

  // An ArgumentOutOfRangeError for a date that doesn't exist.
  static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                     DateKind kind = DateKind::Unspecified);
  static DateTime Utc(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  static DateTime FromUnixSeconds(int64_t seconds);
  static DateTime FromUnixMilliseconds(int64_t milliseconds);
  static constexpr DateTime Min() { return {}; }
  static constexpr DateTime Max() { return {3'155'378'975'999'999'999}; }
  // yyyy-MM-dd, then perhaps HH:mm or HH:mm:ss after a T or a blank, then perhaps Z for UTC.
  static std::optional<DateTime> Parse(std::string_view text);

  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const { return TimeOfDay().Hours(); }
  int Minute() const { return TimeOfDay().Minutes(); }
  int Second() const { return TimeOfDay().Seconds(); }
  DayOfWeek Weekday() const { return static_cast<DayOfWeek>((ticks / ticksPerDay + 1) % 7); }
  TimeSpan TimeOfDay() const { return {ticks % ticksPerDay}; }
  // Its midnight.
  DateTime Date() const { return {ticks - ticks % ticksPerDay, kind}; }

  DateTime WithKind(DateKind other) const { return {ticks, other}; }
  // A reading of no kind is taken to be of the other one.
  DateTime ToUtc() const;
  DateTime ToLocal() const;
  // Of the instant that ToUtc names, cut toward zero.
  int64_t ToUnixSeconds() const;
  int64_t ToUnixMilliseconds() const;

  // An ArgumentOutOfRangeError outside the years 1 to 9999.
  DateTime operator+(TimeSpan span) const;
  DateTime operator-(TimeSpan span) const { return *this + -span; }
  DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
  DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
  DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
  DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
  DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
  TimeSpan operator-(DateTime other) const { return TimeSpan{ticks} - TimeSpan{other.ticks}; }
  bool operator==(const DateTime& other) const { return ticks == other.ticks; }
  auto operator<=>(const DateTime& other) const { return ticks <=> other.ticks; }

  int64_t ticks = 0;
  DateKind kind = DateKind::Unspecified;
};

inline constexpr DateTime unixEpoch{621'355'968'000'000'000, DateKind::Utc};
// 2100-01-01, which stands for "never".
inline constexpr DateTime endOfTime{662'380'416'000'000'000, DateKind::Utc};

using SerializableTimeSpan = TimeSpan;
using SerializableDateTime = DateTime;

// A stored date that is UTC again when it is read, and 1970 when it is new.
struct SerializableDateTimeUtc {
  static void Describe(Describing<SerializableDateTimeUtc>& type);

  SerializableDateTimeUtc() = default;
  SerializableDateTimeUtc(DateTime time) : ticks(time.ToUtc().ticks) {}

  DateTime Value() const { return {ticks, DateKind::Utc}; }
  operator DateTime() const { return Value(); }

  int64_t ticks = unixEpoch.ticks;
};

// Whole seconds since 1970, UTC.
struct UnixTimestamp {
  static void Describe(Describing<UnixTimestamp>& type);

  static constexpr UnixTimestamp FromSeconds(int64_t seconds) { return {seconds}; }
  static UnixTimestamp FromMilliseconds(int64_t milliseconds);
  static UnixTimestamp FromDateTime(DateTime time) { return {time.ToUnixSeconds()}; }
  // A number above 100000000000 counts milliseconds.
  static UnixTimestamp FromSecondsOrMilliseconds(int64_t number);
  static std::optional<UnixTimestamp> TryParse(std::string_view text);

  int64_t Seconds() const { return _seconds; }
  DateTime ToDateTime() const { return DateTime::FromUnixSeconds(_seconds); }
  auto operator<=>(const UnixTimestamp&) const = default;

  int64_t _seconds = 0;
};

// Replaces yyyy, yy, MM, dd, HH, hh, mm, ss and fff; the rest stays as it is.
std::string Format(DateTime time, std::string_view pattern);
// [-][d.]hh:mm:ss[.fffffff]
std::string TextOf(TimeSpan span);
// MM/dd/yyyy HH:mm:ss
std::string TextOf(DateTime time);
std::string TextOf(UnixTimestamp time);

}  // namespace base
