/*
 * Checks two calculations without starting the game: where a crown week begins and ends, and which
 * rows of the standings are shown around the player.
 */
#include <gmock/gmock.h>

#include "features/end_of_content/end_of_content_settings.h"
#include "features/end_of_content/screens/end_of_content_widgets.h"

namespace end_of_content {
namespace {

TEST(CrownWeeks, BeginOnMondayMorning) {
  const int64_t monday = base::DateTime::Utc(2026, 1, 5, 6, 59).ToUnixSeconds();
  EndOfContentTournamentConfig week;
  week.RollWeeklySchedule(monday - 1);
  // A second before Monday 06:59 still belongs to the old week, whose id is the second at which it
  // ends.
  EXPECT_EQ(week.id, monday);
  EXPECT_TRUE(week.IsStale(monday));
  week.RollWeeklySchedule(monday);
  EXPECT_EQ(week.from.Seconds(), monday);
  // A clock up to one week behind the start doesn't make the week stale, one second more does.
  EXPECT_FALSE(week.IsStale(monday - 604800));
  EXPECT_TRUE(week.IsStale(monday - 604801));
}

TEST(CrownWeeks, ThePlayPopupShowsFiveRanksAroundThePlayer) {
  struct Case {
    int players, rank, first, last;
  };
  // Rank 4 has two neighbours on each side, 2 to 6. Near an end the window is pushed inwards, and
  // 3 players fit whole.
  for (const Case& test : {Case{20, 1, 1, 5}, {20, 3, 1, 5}, {20, 4, 2, 6}, {20, 19, 16, 20}, {3, 3, 1, 3}}) {
    std::vector<kit::RankEntry> all;
    for (int rank = 1; rank <= test.players; ++rank) all.push_back({rank, "", 0, rank == test.rank});
    const std::vector<kit::RankEntry> rows = RowsAroundThePlayer(all);
    EXPECT_EQ(std::pair(rows.front().rank, rows.back().rank), std::pair(test.first, test.last)) << test.rank;
  }
}

}  // namespace
}  // namespace end_of_content
