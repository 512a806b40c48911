/*
 * Checks two things about a league's week: where RollWeeklySchedule puts its bounds in Berlin's
 * time, and what the finish event says of the player's move and the best ten.
 */
#include <gmock/gmock.h>

#include "features/tournaments/leaderboard_tracking.h"
#include "features/tournaments/leagues/leagues_settings.h"
#include "framework/testing/test_context.h"
#include "telemetry/testing/test_tracking.h"

namespace tournaments {
namespace {

TEST(TheLeaguesWeek, BeginsOnThursdayInBerlin) {
  LeaguesTournamentSettings leagues;
  // In Berlin it is Wednesday, 23:30, so the week is still the one from March 27.
  const base::ScopedClock clock(base::DateTime::Utc(2025, 4, 2, 21, 30));
  leagues.RollWeeklySchedule(base::ClockTimeProvider());
  EXPECT_EQ(leagues.scheduleConfig.from.Seconds(), 1743030000);
  // The week has 167 hours, not 168, because Berlin's clocks went forward on March 30.
  EXPECT_EQ(leagues.scheduleConfig.till.Seconds(), 1743631200);
  EXPECT_FALSE(leagues.scheduleConfig.IsStale(1743030000 - 6 * 86400));
  EXPECT_TRUE(leagues.scheduleConfig.IsStale(1743030000 - 8 * 86400));
  EXPECT_TRUE(leagues.scheduleConfig.IsStale(1743631200));

  // Now it is half past midnight on Thursday in Berlin, though still Wednesday in UTC. The new
  // week begins where the old one ended.
  base::Clock::Advance(base::TimeSpan::FromHours(1));
  leagues.RollWeeklySchedule(base::ClockTimeProvider());
  EXPECT_EQ(leagues.scheduleConfig.from.Seconds(), 1743631200);
}

TEST(TheLeaguesWeek, ReportsTheMoveAndItsTenBest) {
  const base::ScopedClock clock(base::DateTime::FromUnixSeconds(1000));
  framework::TestContext context;
  context.Add<base::ITimeProvider, base::ClockTimeProvider>();
  telemetry::TestTracking& tracking = telemetry::TestTracking::AddTo(context);
  // With 30 players and 5 slots each way, ranks 1 to 5 go up and 26 to 30 go down. The league at
  // either end has nowhere further to go, so rank 3 in Diamond and rank 30 in Bronze stay.
  const struct {
    int32_t league;
    int32_t rank;
    std::string move;
  } cases[] = {{3, 3, "promotion"}, {4, 3, "stay"}, {0, 30, "stay"}, {1, 26, "demotion"}, {1, 25, "stay"}};
  for (const auto& [league, rank, move] : cases) {
    const LeagueWeek week{league, "Gold", 5, 5, 30, 0, 86400};
    // Twelve star counts go in and ten must come out.
    TrackTournamentFinished(tracking, {7, 40, rank, std::vector<int64_t>(12, 1), 11, week}, true);
    EXPECT_THAT(
        tracking.events.back(),
        testing::HasSubstr(R"("[1,1,1,1,1,1,1,1,1,1]","",")" + move +
                           R"(","true","Gold","5","5","29","1970-01-01T00:00:00Z","1970-01-02T00:00:00Z","30","11"])"));
  }
}

}  // namespace
}  // namespace tournaments
