#pragma once
// Bots that draw their points day by day, and earn them one by one, evenly over their play times.

#include <vector>

#include "base/random.h"
#include "kit/competition/bots.h"

namespace kit {

// In hours from the beginning of each of the competition's days.
struct DailyBotPlayTime {
  static void Describe(base::Describing<DailyBotPlayTime>& type);

  int32_t startHour = 0;
  int32_t endHour = 0;
};

struct DailyBotSetting {
  static void Describe(base::Describing<DailyBotSetting>& type);

  int32_t pointsPerDayMin = 20;
  // Never drawn, unless it is the lowest too.
  int32_t pointsPerDayMax = 20;
  std::vector<DailyBotPlayTime> playTimes{};
};

// How a play time's part of the day's points is worked out, before it is rounded down. A saved seed must give the same
// bots on every device and in every version, so a competition never changes its way.
enum class DailyShare {
  Exact,
  // From a rate that is a float, which may lose a point.
  ByTheMinute,
};

// The timelines of the bots 1 to `count`, which take the settings in turn. Without a setting there are none.
BotEntries GenerateDailyBots(const std::vector<DailyBotSetting>& settings, int32_t count, int32_t days,
                             DailyShare share, base::IRandom& random);

}  // namespace kit
