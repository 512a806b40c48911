#include "devtools/play_mode/preset_clock.h"

#include <chrono>

#include "base/clock.h"
#include "contracts/devtools/play_mode.h"

namespace devtools {
namespace {

int32_t OrPresent(std::string_view name, int32_t value, int32_t highest, int32_t present) {
  RequireInPreset(name, value, 0, highest);
  return value != 0 ? value : present;
}

int32_t DaysIn(int32_t year, int32_t month) {
  const std::chrono::year_month_day_last end = std::chrono::year(year) / month / std::chrono::last;
  return static_cast<int32_t>(static_cast<unsigned>(end.day()));
}

}  // namespace

base::TimeSpan TimeOffset(const CustomPlayModeSettings& preset) {
  const base::DateTime now = base::Clock::UtcNow();
  if (preset.year != 0) RequireInPreset("year", preset.year, 1970, 9000);
  const int32_t year = preset.year != 0 ? preset.year : now.Year();
  const int32_t month = OrPresent("month", preset.month, 12, now.Month());
  const int32_t days = DaysIn(year, month);
  const int32_t day = OrPresent("day", preset.day, days, std::min(now.Day(), days));
  const int32_t hour = OrPresent("hour", preset.hour, 23, now.Hour());
  const int32_t minute = OrPresent("minute", preset.minute, 59, now.Minute());
  const int32_t second = OrPresent("second", preset.second, 59, now.Second());
  return base::DateTime::Utc(year, month, day, hour, minute, second) - now;
}

}  // namespace devtools
