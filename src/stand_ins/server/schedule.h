#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "base/time.h"

namespace stand_ins {

// One run of a schedule. Its times are UTC.
struct Occurrence {
  // Above 0, and higher for a later one: the minutes from 1970 to its start.
  int32_t Id() const;
  bool IsRunningAt(base::DateTime now) const { return start <= now && now < end; }

  base::DateTime start;
  base::DateTime end;
};

// A window that opens once in every period, for ever, and before its first start too.
class Schedule {
 public:
  // An ArgumentError unless the period is a minute or more, and the length above 0 and at most the period.
  Schedule(base::DateTime firstStart, base::TimeSpan period, base::TimeSpan length);

  // "days 3-7 of 14" or "day 7 of 14". Day 1 is Monday 5 January 2026, and every 14th day before and after it.
  // With hours, from the first day's to the last day's: "days 1-2 of 14 02:00-23:00". A FormatError for all else.
  static Schedule Parse(std::string_view text);

  // The last one that has begun. It may be over.
  Occurrence Latest(base::DateTime now) const;
  std::optional<Occurrence> Running(base::DateTime now) const;
  Occurrence Before(const Occurrence& later) const { return {later.start - period, later.end - period}; }

 private:
  base::DateTime firstStart;
  base::TimeSpan period;
  base::TimeSpan length;
};

}  // namespace stand_ins
