/*
 * Turns a short text into a window that repeats with a fixed period, and finds the run of it that
 * belongs to a given moment. Parse leaves the reading to ReadSchedule, which answers nothing for a
 * bad text, and turns that into a FormatError. Latest does the arithmetic for a moment, and
 * Running only adds whether that run is still open.
 */
#include "stand_ins/server/schedule.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "base/text.h"

namespace stand_ins {
namespace {

using base::DateTime;
using base::TimeSpan;

constexpr int32_t longestPeriodInDays = 3660;

std::optional<int32_t> DayNumber(std::string_view word) {
  const auto day = base::ParseInt32(word);
  return day && *day >= 1 && *day <= longestPeriodInDays ? day : std::nullopt;
}

std::optional<TimeSpan> TimeOfDay(const std::string& word) {
  // As a closing time this is the midnight after the day, which no time within the day can
  // express.
  if (word == "24:00") return TimeSpan::FromDays(1);
  const auto reading = DateTime::Parse("2000-01-01 " + word);
  return reading ? std::optional(reading->TimeOfDay()) : std::nullopt;
}

std::optional<Schedule> ReadSchedule(const std::vector<std::string>& words) {
  if (words.size() < 4 || words.size() > 5 || !words[0].starts_with("day") || words[2] != "of") return std::nullopt;
  // A single day gives one part, which is then both front and back: "day 7" opens and closes on
  // day 7.
  const std::vector<std::string> days = base::Split(words[1], '-');
  const std::vector<std::string> hours = base::Split(words.size() == 5 ? words[4] : "00:00-24:00", '-');
  const auto firstDay = DayNumber(days.front());
  const auto lastDay = DayNumber(days.back());
  const auto period = DayNumber(words[3]);
  const auto opens = TimeOfDay(hours.front());
  const auto closes = TimeOfDay(hours.back());
  if (days.size() > 2 || hours.size() != 2 || !firstDay || !lastDay || !period || !opens || !closes)
    return std::nullopt;

  const DateTime dayOne = DateTime::Utc(2026, 1, 5);
  const DateTime start = dayOne.AddDays(*firstDay - 1) + *opens;
  // For "days 3-7 of 14" the start is 7 January at 0:00 and the end is 11 January plus 24 hours,
  // so the length is five days.
  const DateTime end = dayOne.AddDays(*lastDay - 1) + *closes;
  // This also keeps the length within the period, so the constructor below has no reason to throw
  // its ArgumentError.
  if (end <= start || *lastDay > *period) return std::nullopt;
  return Schedule(start, TimeSpan::FromDays(*period), end - start);
}

}  // namespace

int32_t Occurrence::Id() const {
  // Starts are at least a period apart, and a period is at least a minute, so two runs of one
  // schedule never share an id.
  return static_cast<int32_t>((start - base::unixEpoch).ticks / base::ticksPerMinute);
}

Schedule::Schedule(DateTime firstStart, TimeSpan period, TimeSpan length)
    : firstStart(firstStart.WithKind(base::DateKind::Utc)), period(period), length(length) {
  if (period.ticks < base::ticksPerMinute || length.ticks <= 0 || length > period) {
    throw base::ArgumentError("length",
                              "A schedule needs a period of a minute or more, and a length that fits into it.");
  }
}

Schedule Schedule::Parse(std::string_view text) {
  const auto schedule = ReadSchedule(base::Split(base::Trim(text), ' '));
  if (!schedule) throw base::FormatError(fmt::format("'{}' is no schedule like 'days 3-7 of 14'", text));
  return *schedule;
}

Occurrence Schedule::Latest(DateTime now) const {
  int64_t sinceStart = (now - firstStart).ticks % period.ticks;
  // The remainder is negative before the first start. Three days before it, with a period of 14,
  // -3 becomes 11, and the run found began 14 days before the first.
  if (sinceStart < 0) sinceStart += period.ticks;
  const DateTime start = (now - TimeSpan{sinceStart}).WithKind(base::DateKind::Utc);
  return {start, start + length};
}

std::optional<Occurrence> Schedule::Running(DateTime now) const {
  const Occurrence latest = Latest(now);
  return latest.IsRunningAt(now) ? std::optional(latest) : std::nullopt;
}

}  // namespace stand_ins
