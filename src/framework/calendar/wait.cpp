/*
 * Turns a saved moment, or a saved end, into a length and an elapsed time measured against the
 * caller's clock, and saves a corrected moment when the stored one can't be right.
 */
#include "framework/calendar/wait.h"

namespace framework {

using base::DateTime;
using base::TimeSpan;

Wait::Wait(DateTime since, TimeSpan length, DateTime now, const Save& save)
    : Wait(length, std::max(now - since, TimeSpan::Zero())) {
  if (since > now) save(now);
}

Wait::Wait(base::UnixTimestamp since, TimeSpan length, DateTime now, const Save& save)
    : Wait(NearestDate(since), length, now, save) {}

Wait Wait::ForTheDay(DateTime since, DateTime now, const Save& save) {
  // For a moment that lies ahead, the day is counted from now, so the wait ends at the coming
  // midnight.
  const DateTime begin = std::min(since, now);
  return Wait(since, begin.Date().AddDays(1) - begin, now, save);
}

Wait Wait::Until(DateTime end, TimeSpan length, DateTime now, const Save& save) {
  // With a length of 10 hours and an end 4 hours ahead, 6 have elapsed.
  if (end - now <= length) return {length, length - (end - now)};
  save(now + length);
  return {length, TimeSpan::Zero()};
}

TimeSpan LeftOfCycle(DateTime start, TimeSpan length, DateTime now) {
  if (start - now > TimeSpan::FromDays(1)) return TimeSpan::Zero();
  // A start 5 hours ahead would leave more than the length, so it is capped there.
  return std::clamp(start + length - now, TimeSpan::Zero(), length);
}

DateTime NearestDate(base::UnixTimestamp stored) {
  return DateTime::FromUnixSeconds(std::clamp<int64_t>(stored.Seconds(), 0, base::endOfTime.ToUnixSeconds()));
}

}  // namespace framework
