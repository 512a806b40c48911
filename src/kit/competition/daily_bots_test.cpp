/*
 * Checks the timelines of the daily bots: at which second each point falls, how a day's points are
 * rounded down over the play times, and how settings and draws are shared out. Both tests go
 * through Bots, whose fixed seed makes the draws repeatable.
 */
#include "kit/competition/daily_bots.h"

#include <gmock/gmock.h>

#include <map>
#include <set>

namespace kit {
namespace {

using enum DailyShare;
using testing::ElementsAre;

BotEntries Bots(const std::vector<DailyBotSetting>& settings, int32_t count, int32_t days, DailyShare share = Exact) {
  base::Random random(3);
  return GenerateDailyBots(settings, count, days, share, random);
}

TEST(DailyBots, ADaysPointsAreSpreadOverThePlayTimes) {
  struct Case {
    DailyBotSetting setting;
    int32_t days;
    DailyShare share;
    int32_t total;
    // Of some of the points.
    std::map<size_t, int32_t> seconds;
  };
  // Three points from 0 to 5 o'clock come 18,000 / 3 = 6,000 seconds apart, the first at the very
  // start. By the minute the float rate yields only 2, hence 9,000 apart. 25 points over two equal
  // play times give 12 each, so 24.
  const Case cases[] = {
      {{20, 20, {{10, 20}}}, 3, Exact, 60, {{1, 36'000}, {2, 37'800}, {21, 86'400 + 36'000}}},
      {{20, 20, {{8, 10}, {18, 21}}}, 1, Exact, 20, {{8, 8 * 3600 + 7 * 900}, {9, 18 * 3600}, {10, 18 * 3600 + 900}}},
      {{10, 10, {{1, 2}, {3, 4}, {5, 6}}}, 1, Exact, 9, {}},
      {{25, 25, {{1, 3}, {5, 7}}}, 1, Exact, 24, {}},
      {{20, 20, {{5, 5}}}, 2, Exact, 0, {}},
      {{3, 3, {{0, 5}}}, 1, Exact, 3, {{2, 6000}}},
      {{3, 3, {{0, 5}}}, 1, ByTheMinute, 2, {{1, 0}, {2, 9000}}},
      {{20, 20, {{1, 24}}}, 1, ByTheMinute, 20, {{20, 3600 + 19 * 4140}}},
      {{20, 20, {{10, 12}}}, 3, ByTheMinute, 60, {{2, 36'360}, {20, 42'840}, {21, 122'400}}},
      {{20, 20, {{0, 1}, {10, 13}}}, 1, ByTheMinute, 20, {{5, 4 * 720}, {20, 36'000 + 14 * 720}}},
  };
  for (const Case& each : cases) {
    const BotEntries entries = Bots({each.setting}, 1, each.days, each.share);
    // The data is a running total, so the last entry holds the whole. Entry 0 stands before the
    // first point.
    ASSERT_EQ(entries.back().data, each.total);
    for (const auto& [point, second] : each.seconds) EXPECT_EQ(entries[point].realSecond, second) << each.total;
  }
}

TEST(DailyBots, TakeTheSettingsInTurnAndDrawEachDayAnew) {
  std::vector<int64_t> winners;
  for (const auto& entry : Bots({{1, 1, {{0, 1}}}, {0, 0, {}}, {0, 0, {}}}, 8, 1)) {
    if (entry.data > 0) winners.push_back(entry.id);
  }
  EXPECT_THAT(winners, ElementsAre(1, 4, 7));
  EXPECT_THAT(Bots({}, 8, 1), testing::IsEmpty());

  std::map<int32_t, int32_t> pointsByDay;
  // Each point is an entry of its own, so counting those above 0 by day gives that day's draw.
  for (const auto& entry : Bots({{10, 15, {{1, 2}}}}, 1, 100)) pointsByDay[entry.realSecond / 86'400] += entry.data > 0;
  std::set<int32_t> drawn;
  for (const auto& [day, points] : pointsByDay) drawn.insert(points);
  EXPECT_THAT(drawn, ElementsAre(10, 11, 12, 13, 14));
}

}  // namespace
}  // namespace kit
