/*
 * Reports weeks of crowns to one server, one after another, and compares the statistics in the
 * stored record after each report.
 */
#include <fmt/core.h>
#include <gtest/gtest.h>

#include "stand_ins/server/players.h"
#include "stand_ins/server/server.h"

namespace stand_ins {
namespace {

TEST(CrownStatistics, FollowTheWeeksAndNotTheGamesOwnCopy) {
  Server server("");
  Players(server.Db()).Create(1);
  const auto report = [&server](int64_t now, int week, int crowns, int rank, bool isRunning) {
    const std::string sections = fmt::format(
        R"([{{"starTournamentUserStatsDto": {{"totalNumberOfCrowns": 9999}}, "endOfContentUserDataDto":
              {{"id": {}, "crownsWon": {}, "rank": {}, "endOfContentTournamentStartSecond": {:d}}}}}])",
        week, crowns, rank, isRunning);
    server.Call("OstrelAllPlayerDataApi.updateAllPlayerDataIgnoringNulls", sections, {1, now * 1000});
    const base::JsonValue record = Players(server.Db()).RecordOf(1);
    std::string values;
    // The values come in the order in which StatisticsOf sets them: total, most in a week, crown
    // in the latest week, best place, time of the last crown.
    for (const base::JsonValue& value : record["starTournamentUserStatsDto"].Items()) values += value.ToString() + " ";
    return values;
  };
  EXPECT_EQ(report(10, 0, 0, 0, false), "");
  EXPECT_EQ(report(20, 1, 4, 1, true), "4 4 true 0 20 ");
  EXPECT_EQ(report(30, 1, 4, 6, false), "4 4 true 6 20 ");
  EXPECT_EQ(report(40, 2, 0, 6, true), "4 4 false 6 20 ");
  EXPECT_EQ(report(50, 2, 9, 3, true), "13 9 true 6 50 ");
  EXPECT_EQ(report(60, 3, 1, 20, true), "14 9 true 3 60 ");
  // Week 4 has no crown yet, so its rank 2 becomes the final place of week 3. The total stays 4 +
  // 9 + 1 = 14.
  EXPECT_EQ(report(70, 4, 0, 2, true), "14 9 false 2 60 ");
}

}  // namespace
}  // namespace stand_ins
