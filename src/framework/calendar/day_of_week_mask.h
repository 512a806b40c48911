#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/time.h"
#include "base/type.h"

namespace framework {

// In JSON it is the text "MON|TUE", or the sum of the bits.
FLAGS(DayOfWeekMask, Nothing = 0, Sunday = 1, Monday = 2, Tuesday = 4, Wednesday = 8, Thursday = 16, Friday = 32,
      Saturday = 64, WorkingDays = 62, Weekend = 65, All = 127);

constexpr DayOfWeekMask ToMask(base::DayOfWeek day) {
  return static_cast<DayOfWeekMask>(1 << static_cast<int>(day));
}
// Whether they share a day.
constexpr bool HasFlagFast(DayOfWeekMask mask, DayOfWeekMask flag) {
  return (mask & flag) != DayOfWeekMask::Nothing;
}
constexpr bool HasDay(DayOfWeekMask mask, base::DayOfWeek day) {
  return HasFlagFast(mask, ToMask(day));
}
constexpr DayOfWeekMask WithDay(DayOfWeekMask mask, base::DayOfWeek day) {
  return mask | ToMask(day);
}
constexpr DayOfWeekMask WithDayCleared(DayOfWeekMask mask, base::DayOfWeek day) {
  return mask & ~ToMask(day);
}
constexpr DayOfWeekMask WithDaySetTo(DayOfWeekMask mask, base::DayOfWeek day, bool value) {
  return value ? WithDay(mask, day) : WithDayCleared(mask, day);
}

// Sunday first.
std::vector<base::DayOfWeek> GetAllActiveDays(DayOfWeekMask mask);
// Monday first.
std::string ToLabelString(DayOfWeekMask mask);
// A blank text is no day. A wrong label is logged.
std::optional<DayOfWeekMask> TryParseDays(std::string_view text);

}  // namespace framework

template <>
struct base::CustomType<framework::DayOfWeekMask> {
  static void Fill(Type& type);
};
