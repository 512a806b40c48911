/*
 * Converts between ticks, calendar dates, Unix times and text. Calendar dates enter through
 * TryDate, which checks each field, and leave through CivilDate; both rely on tick 0 being the
 * start of 1 January of year 1. The parsers read with a Cursor that marks a missing number as -1
 * and let the range checks refuse it at the end, so they need no test after each step. Arithmetic
 * throws on overflow, while Parse and TryParse answer nullopt for text they can't read.
 */
#include "base/time.h"

#include <fmt/core.h>

#include <chrono>
#include <cmath>

#include "base/believable.h"
#include "base/clock.h"
#include "base/errors.h"
#include "base/numbers.h"
#include "base/text.h"
#include "base/type.h"

namespace base {
namespace {

constexpr int64_t daysBefore1970 = unixEpoch.ticks / ticksPerDay;
constexpr auto lastTick = static_cast<double>(DateTime::Max().ticks);

std::chrono::year_month_day CivilDate(DateTime time) {
  return std::chrono::sys_days(std::chrono::days(time.ticks / ticksPerDay - daysBefore1970));
}

bool IsWithin(int64_t value, int64_t min, int64_t max) {
  return value >= min && value <= max;
}

// Checks the ranges before the chrono types are built, as those hold small numbers and would not
// keep every int. Then ok() refuses days that the month lacks, such as 31 April or 29 February
// 2023.
std::optional<DateTime> TryDate(int year, int month, int day, int hour, int minute, int second, DateKind kind) {
  if (!IsWithin(year, 1, 9999) || !IsWithin(month, 1, 12) || !IsWithin(day, 1, 31)) return std::nullopt;
  if (!IsWithin(hour, 0, 23) || !IsWithin(minute, 0, 59) || !IsWithin(second, 0, 59)) return std::nullopt;
  const auto date = std::chrono::year(year) / month / day;
  if (!date.ok()) return std::nullopt;
  const int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + daysBefore1970;
  return DateTime{days * ticksPerDay + hour * ticksPerHour + minute * ticksPerMinute + second * ticksPerSecond, kind};
}

// Takes numbers and the signs between them off the front of a text.
class Cursor {
 public:
  explicit Cursor(std::string_view text) : rest(Trim(text)) {}

  bool Take(char sign) {
    if (!rest.starts_with(sign)) return false;
    rest.remove_prefix(1);
    return true;
  }

  // -1 where there is none.
  int Number() { return ParseInt32(Digits()).value_or(-1); }
  // The digits never include a sign, so -1 can't come from the text itself. A number too large for
  // int32_t gives -1 as well.
  int NumberAfter(char sign) { return Take(sign) ? Number() : -1; }

  int64_t FractionTicks() {
    if (!Take('.')) return 0;
    std::string digits(Digits());
    // Seven digits make whole ticks: ".5" grows to 5000000, and digits past the seventh are cut
    // off. After this the text is never empty or too long, so the parse below has a value.
    digits.resize(7, '0');
    return *ParseInt64(digits);
  }

  bool IsAtEnd() const { return rest.empty(); }

 private:
  std::string_view Digits() {
    const std::string_view digits = rest.substr(0, rest.find_first_not_of("0123456789"));
    rest.remove_prefix(digits.size());
    return digits;
  }

  std::string_view rest;
};

}  // namespace

DESCRIBE(TimeSpan) {
  type.FIELD(ticks);
}
LIMITS(TimeSpan, {"ticks", -INFINITY, INFINITY});

DESCRIBE(DateTime) {
  type.FIELD(ticks);
}
LIMITS(DateTime, {"ticks", 0, lastTick});

DESCRIBE(SerializableDateTimeUtc) {
  type.FIELD(ticks);
}
LIMITS(SerializableDateTimeUtc, {"ticks", 0, lastTick});

DESCRIBE(UnixTimestamp) {
  type.FIELD(_seconds);
}

TimeSpan TimeSpan::FromMilliseconds(double milliseconds) {
  const double whole = std::round(milliseconds);
  // Written as a negation so that NaN, for which every comparison is false, is refused too. The
  // cast below would be undefined for a value out of range.
  if (!(std::abs(whole) <= static_cast<double>(INT64_MAX / ticksPerMillisecond))) ThrowOverflow();
  return {static_cast<int64_t>(whole) * ticksPerMillisecond};
}

// Reads "7" as days, "6:30" as hours and minutes, and "1.12:30" as a day, 12 hours and 30 minutes.
// The sign holds for the whole span. An empty text makes first -1, taken as days, and fails the
// range check.
std::optional<TimeSpan> TimeSpan::Parse(std::string_view text) {
  Cursor cursor(text);
  const int sign = cursor.Take('-') ? -1 : 1;
  const int first = cursor.Number();
  const bool onlyDays = cursor.IsAtEnd();
  const bool hasDays = onlyDays || cursor.Take('.');
  const int days = hasDays ? first : 0;
  const int hours = onlyDays ? 0 : hasDays ? cursor.Number() : first;
  const int minutes = onlyDays ? 0 : cursor.NumberAfter(':');
  const int seconds = cursor.IsAtEnd() ? 0 : cursor.NumberAfter(':');
  const int64_t fraction = cursor.FractionTicks();
  // Staying a day below the maximum leaves room for the time of day, so the sum below can't
  // overflow.
  if (!cursor.IsAtEnd() || !IsWithin(days, 0, Max().Days() - 1)) return std::nullopt;
  // On the first day of year 1 the ticks of a date are just its time of day, so the checks of
  // TryDate serve here as well.
  const auto timeOfDay = TryDate(1, 1, 1, hours, minutes, seconds, DateKind::Unspecified);
  if (!timeOfDay) return std::nullopt;
  return TimeSpan{sign * (days * ticksPerDay + timeOfDay->ticks + fraction)};
}

TimeSpan TimeSpan::operator+(TimeSpan other) const {
  // The parameter is a copy, so it can take the result.
  if (__builtin_add_overflow(ticks, other.ticks, &other.ticks)) ThrowOverflow();
  return other;
}

TimeSpan TimeSpan::operator-(TimeSpan other) const {
  if (__builtin_sub_overflow(ticks, other.ticks, &other.ticks)) ThrowOverflow();
  return other;
}

TimeSpan TimeSpan::operator*(int64_t factor) const {
  TimeSpan product;
  if (__builtin_mul_overflow(ticks, factor, &product.ticks)) ThrowOverflow();
  return product;
}

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second, DateKind kind) {
  if (const auto time = TryDate(year, month, day, hour, minute, second, kind)) return *time;
  throw ArgumentOutOfRangeError(
      "date", fmt::format("There is no {}-{}-{} {}:{:02}:{:02}.", year, month, day, hour, minute, second));
}

DateTime DateTime::Utc(int year, int month, int day, int hour, int minute, int second) {
  return Of(year, month, day, hour, minute, second, DateKind::Utc);
}

DateTime DateTime::FromUnixSeconds(int64_t seconds) {
  // Too large a count throws in either step: the product when the ticks overflow, the sum when the
  // date leaves the years 1 to 9999.
  return unixEpoch + TimeSpan{ticksPerSecond} * seconds;
}

DateTime DateTime::FromUnixMilliseconds(int64_t milliseconds) {
  return unixEpoch + TimeSpan{ticksPerMillisecond} * milliseconds;
}

// Takes a date, then optionally a time after T or a blank, with optional seconds, and a closing Z
// for UTC. An offset such as +02:00 is left over at the end, and the text is refused.
std::optional<DateTime> DateTime::Parse(std::string_view text) {
  Cursor cursor(text);
  const int year = cursor.Number();
  const int month = cursor.NumberAfter('-');
  const int day = cursor.NumberAfter('-');
  const bool hasTime = cursor.Take('T') || cursor.Take(' ');
  const int hour = hasTime ? cursor.Number() : 0;
  const int minute = hasTime ? cursor.NumberAfter(':') : 0;
  const int second = hasTime && cursor.Take(':') ? cursor.Number() : 0;
  const TimeSpan fraction{cursor.FractionTicks()};
  const DateKind kind = cursor.Take('Z') ? DateKind::Utc : DateKind::Unspecified;
  const auto time = TryDate(year, month, day, hour, minute, second, kind);
  if (!time || !cursor.IsAtEnd()) return std::nullopt;
  return *time + fraction;
}

int DateTime::Year() const {
  return static_cast<int>(CivilDate(*this).year());
}

int DateTime::Month() const {
  return static_cast<int>(static_cast<unsigned>(CivilDate(*this).month()));
}

int DateTime::Day() const {
  return static_cast<int>(static_cast<unsigned>(CivilDate(*this).day()));
}

DateTime DateTime::ToUtc() const {
  // A time of unspecified kind goes through the local zone's ToUtc here, but through its FromUtc
  // in ToLocal. Its kind thus decides what it is taken for.
  return kind == DateKind::Utc ? *this : TimeZone::Local().ToUtc(*this);
}

DateTime DateTime::ToLocal() const {
  return kind == DateKind::Local ? *this : TimeZone::Local().FromUtc(*this).WithKind(DateKind::Local);
}

int64_t DateTime::ToUnixSeconds() const {
  return (ToUtc() - unixEpoch).ticks / ticksPerSecond;
}

int64_t DateTime::ToUnixMilliseconds() const {
  return (ToUtc() - unixEpoch).ticks / ticksPerMillisecond;
}

DateTime DateTime::operator+(TimeSpan span) const {
  int64_t sum = 0;
  // The range check alone would not do, since a sum that wrapped around could land inside it.
  if (__builtin_add_overflow(ticks, span.ticks, &sum) || !IsWithin(sum, 0, Max().ticks)) {
    throw ArgumentOutOfRangeError("span", "The date would lie outside the years 1 to 9999.");
  }
  return {sum, kind};
}

UnixTimestamp UnixTimestamp::FromMilliseconds(int64_t milliseconds) {
  return {FloorDivide(milliseconds, 1000)};
}

UnixTimestamp UnixTimestamp::FromSecondsOrMilliseconds(int64_t number) {
  // Up to 100,000,000,000 a number counts as seconds, which reaches beyond the year 5000. So
  // 1,700,000,000 is kept and 1,700,000,000,000 is divided by 1000, to the same time. Milliseconds
  // from before March 1973 lie under the limit and are read as seconds, as is any negative number.
  return number > 100'000'000'000 ? FromMilliseconds(number) : FromSeconds(number);
}

std::optional<UnixTimestamp> UnixTimestamp::TryParse(std::string_view text) {
  const std::string digits = ReplaceAll(text, ",", "");
  if (const auto number = ParseInt64(digits)) return FromSecondsOrMilliseconds(*number);
  // The second try accepts whole numbers in other forms, such as "1.7E9". A fraction is refused,
  // and so is anything from 2^63 on, which the cast to int64_t could not hold.
  const auto number = ParseDouble(digits);
  if (!number || std::trunc(*number) != *number || std::abs(*number) >= 0x1p63) return std::nullopt;
  return FromSecondsOrMilliseconds(static_cast<int64_t>(*number));
}

std::string Format(DateTime time, std::string_view pattern) {
  // The order matters: "yyyy" must go before "yy", which would otherwise fill it twice with two
  // digits. The values are digits only, so no later step takes them for letters of the pattern.
  // For "hh", hour 0 gives 11 % 12 + 1 = 12 and hour 13 gives 24 % 12 + 1 = 1.
  const std::pair<std::string_view, int> parts[] = {
      {"yyyy", time.Year()}, {"yy", time.Year() % 100}, {"MM", time.Month()},
      {"dd", time.Day()},    {"HH", time.Hour()},       {"hh", (time.Hour() + 11) % 12 + 1},
      {"mm", time.Minute()}, {"ss", time.Second()},     {"fff", time.TimeOfDay().Milliseconds()}};
  std::string text(pattern);
  for (const auto& [letters, value] : parts) {
    // The number of letters is the least width, so month 5 becomes "05". Plain words in a pattern
    // are not spared if they contain one of the groups.
    text = ReplaceAll(text, letters, fmt::format("{:0{}}", value, letters.size()));
  }
  return text;
}

// The sign is written once and each part made positive by itself, because the smallest int64_t has
// no positive counterpart. Minus one and a half days gives "-1.12:00:00"; a fraction appears only
// when it isn't zero, and half a second adds ".5000000".
std::string TextOf(TimeSpan span) {
  std::string text = span.ticks < 0 ? "-" : "";
  if (span.Days() != 0) text += fmt::format("{}.", std::abs(span.Days()));
  text += fmt::format("{:02}:{:02}:{:02}", std::abs(span.Hours()), std::abs(span.Minutes()), std::abs(span.Seconds()));
  if (const int64_t fraction = span.ticks % ticksPerSecond) text += fmt::format(".{:07}", std::abs(fraction));
  return text;
}

std::string TextOf(DateTime time) {
  return Format(time, "MM/dd/yyyy HH:mm:ss");
}

std::string TextOf(UnixTimestamp time) {
  return TextOf(time.ToDateTime());
}

}  // namespace base
