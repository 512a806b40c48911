/*
 * Builds the timelines of the bots in advance, as a list of running crown totals with the second
 * at which each is reached. The bots follow one another in the list, and each draws a number of
 * crowns per day, which is spread over its playing hours.
 */
#include "features/end_of_content/end_of_content_bots.h"

#include <cmath>

#include "base/errors.h"

namespace end_of_content {
namespace {

int32_t HoursOf(const EndOfContentBotPlayTimeSpan& window) {
  return window.endHour - window.startHour;
}

// The rate is a float, and may lose a crown: all devices must lose the same one.
void AddDay(kit::BotEntries& entries, int32_t day, int32_t crowns,
            const std::vector<EndOfContentBotPlayTimeSpan>& windows) {
  int32_t hours = 0;
  for (const EndOfContentBotPlayTimeSpan& window : windows) hours += HoursOf(window);
  if (hours <= 0) return;
  const float crownsPerMinute = static_cast<float>(crowns) / static_cast<float>(60 * hours);
  for (const EndOfContentBotPlayTimeSpan& window : windows) {
    // Cuts off the fraction per window. With 42 crowns in a single hour the rate is 0.7, which as
    // a float is slightly less, so 60 minutes give 41.
    const auto count = static_cast<int32_t>(static_cast<double>(crownsPerMinute) * (60.0 * HoursOf(window)));
    for (int32_t crown = 0; crown < count; ++crown) {
      // Eight hours with 48 crowns put them 600 seconds apart, from the start of the window.
      const int32_t second = day * 86400 + window.startHour * 3600 + crown * (HoursOf(window) * 3600 / count);
      entries.push_back({entries.back().id, entries.back().data + 1, second});
    }
  }
}

}  // namespace

kit::BotEntries GenerateEntries(const std::vector<EndOfContentBotSetting>& settings, int32_t botCount,
                                base::TimeSpan length, base::IRandom& random) {
  if (settings.empty() && botCount > 0) throw base::InvalidOperationError("There is no setting for the bots.");
  // A part of a day counts as a whole one: 2.5 days give 3.
  const auto days = static_cast<int32_t>(std::ceil(length.TotalDays()));
  kit::BotEntries entries;
  for (int32_t bot = 0; bot < botCount; ++bot) {
    // With three settings, the fourth bot takes the first one again.
    const EndOfContentBotSetting& setting = settings[static_cast<size_t>(bot) % settings.size()];
    // AddDay continues from the last entry, so each bot needs its own zero first.
    entries.push_back({bot + 1, 0, 0});
    for (int32_t day = 0; day < days; ++day) {
      AddDay(entries, day, random.Next(setting.pointsPerDayMin, setting.pointsPerDayMax), setting.playTimes);
    }
  }
  return entries;
}

}  // namespace end_of_content
