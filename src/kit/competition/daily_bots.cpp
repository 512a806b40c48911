/*
 * Makes each bot's timeline from its play times. A number of points is drawn for each day, shared
 * among the windows by their hours, and spread evenly inside each window, one point an entry.
 */
#include "kit/competition/daily_bots.h"

#include <algorithm>

#include "base/type.h"

namespace kit {
namespace {

constexpr int32_t secondsOfAnHour = 3600;
constexpr int32_t secondsOfADay = 24 * secondsOfAnHour;

int32_t HoursOf(const DailyBotPlayTime& window) {
  return std::max(window.endHour - window.startHour, 0);
}

int32_t PointsIn(int32_t hours, int32_t hoursADay, int32_t pointsADay, DailyShare share) {
  // Multiplied before dividing, and rounded down: 10 points over windows of 3 and 5 hours give 3
  // and 6.
  if (share == DailyShare::Exact) return pointsADay * hours / hoursADay;
  const float pointsAMinute = static_cast<float>(pointsADay) / static_cast<float>(60 * hoursADay);
  return static_cast<int32_t>(static_cast<double>(pointsAMinute) * (60.0 * hours));
}

void AddDay(BotEntries& entries, const DailyBotSetting& setting, int32_t day, int32_t pointsADay, DailyShare share) {
  int32_t hoursADay = 0;
  for (const DailyBotPlayTime& window : setting.playTimes) hoursADay += HoursOf(window);
  // There is nothing to share, and PointsIn would divide by this zero.
  if (hoursADay == 0) return;
  for (const DailyBotPlayTime& window : setting.playTimes) {
    const int32_t points = PointsIn(HoursOf(window), hoursADay, pointsADay, share);
    const int32_t start = day * secondsOfADay + window.startHour * secondsOfAnHour;
    for (int32_t point = 0; point < points; ++point) {
      // Whole seconds between points: 4 hours with 5 points give one every 2880. With no points
      // the loop, and so the division, is skipped.
      const int32_t second = start + point * (HoursOf(window) * secondsOfAnHour / points);
      entries.push_back({entries.back().id, entries.back().data + 1, second});
    }
  }
}

}  // namespace

DESCRIBE(DailyBotPlayTime) {
  type.FIELD(startHour).FIELD(endHour);
}

DESCRIBE(DailyBotSetting) {
  type.FIELD(pointsPerDayMin).FIELD(pointsPerDayMax).FIELD(playTimes);
}

BotEntries GenerateDailyBots(const std::vector<DailyBotSetting>& settings, int32_t count, int32_t days,
                             DailyShare share, base::IRandom& random) {
  BotEntries entries;
  if (settings.empty()) return entries;
  for (int32_t bot = 0; bot < count; ++bot) {
    const DailyBotSetting& setting = settings[static_cast<size_t>(bot) % settings.size()];
    // A maximum below the minimum counts as the minimum.
    const int32_t highest = std::max(setting.pointsPerDayMin, setting.pointsPerDayMax);
    // The zero entry starts the clock at the first midnight and gives AddDay a total to build on.
    entries.push_back({bot + 1, 0, 0});
    for (int32_t day = 0; day < days; ++day) {
      AddDay(entries, setting, day, random.Next(setting.pointsPerDayMin, highest), share);
    }
  }
  return entries;
}

}  // namespace kit
