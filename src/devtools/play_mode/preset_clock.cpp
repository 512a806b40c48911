/*
 * Turns a preset's date and time into the distance from the present UTC moment, negative for a
 * moment in the past. The fields are checked first, then each one left at 0 is filled from a
 * single reading of the clock.
 */
#include "devtools/play_mode/preset_clock.h"

#include "base/clock.h"
#include "contracts/devtools/play_mode.h"
#include "devtools/play_mode/preset_lists.h"

namespace devtools {
namespace {

int32_t OrPresent(int32_t value, int32_t present) {
  return value != 0 ? value : present;
}

void CheckTheMoment(const CustomPlayModeSettings& preset) {
  if (preset.year != 0) RequireInPreset("year", preset.year, 1970, 9000);
  RequireChoice("month", preset.month, MonthNames());
  // The day comes after the month, because the list of days is built from the month and has its
  // length.
  RequireChoice("day", preset.day, DayNames(preset.month, preset.year));
  RequireInPreset("hour", preset.hour, 0, 23);
  RequireInPreset("minute", preset.minute, 0, 59);
  RequireInPreset("second", preset.second, 0, 59);
}

}  // namespace

base::TimeSpan TimeOffset(const CustomPlayModeSettings& preset) {
  CheckTheMoment(preset);
  const base::DateTime now = base::Clock::UtcNow();
  // The list has one entry more than the month has days. For February 2023 it has 29, so the last
  // day is 28, and on the 31st a day left at 0 becomes 28 instead of a date that doesn't exist.
  const auto lastDay = static_cast<int32_t>(DayNames(preset.month, preset.year).size()) - 1;
  const auto moment =
      base::DateTime::Utc(OrPresent(preset.year, now.Year()), OrPresent(preset.month, now.Month()),
                          OrPresent(preset.day, std::min(now.Day(), lastDay)), OrPresent(preset.hour, now.Hour()),
                          OrPresent(preset.minute, now.Minute()), OrPresent(preset.second, now.Second()));
  return moment - now;
}

}  // namespace devtools
