#include <gmock/gmock.h>

#include "features/end_of_content/end_of_content_bots.h"
#include "features/end_of_content/screens/end_of_content_widgets.h"

namespace end_of_content {
namespace {

using base::TimeSpan;

kit::BotEntries EntriesOf(int32_t crowns, std::vector<EndOfContentBotPlayTimeSpan> windows, double days = 1) {
  base::Random random(1);
  return GenerateEntries({{crowns, crowns, std::move(windows)}}, 1, TimeSpan::FromDays(days), random);
}

TEST(CrownBots, WinEvenlyOverTheirHours) {
  using Entry = kit::PredefinedTournamentParticipantEntry;
  EXPECT_EQ(EntriesOf(20, {{1, 24}}).back(), (Entry{1, 20, 3600 + 19 * 4140}));
  EXPECT_EQ(EntriesOf(3, {{0, 5}}), (kit::BotEntries{{1, 0, 0}, {1, 1, 0}, {1, 2, 9000}}));

  const kit::BotEntries mornings = EntriesOf(20, {{10, 12}}, 2.5);
  EXPECT_EQ(mornings.at(2), (Entry{1, 2, 36360}));
  EXPECT_EQ(mornings.at(20), (Entry{1, 20, 42840}));
  EXPECT_EQ(mornings.at(21), (Entry{1, 21, 122400}));
  EXPECT_EQ(mornings.back().data, 60);

  const kit::BotEntries twice = EntriesOf(20, {{0, 1}, {10, 13}});
  EXPECT_EQ(twice.at(5), (Entry{1, 5, 4 * 720}));
  EXPECT_EQ(twice.back(), (Entry{1, 20, 36000 + 14 * 720}));
  EXPECT_EQ(EntriesOf(20, {{5, 5}}).size(), 1u);
}

TEST(CrownBots, TakeTheSettingsInTurn) {
  base::Random random(1);
  const std::vector<EndOfContentBotSetting> settings{{1, 1, {{0, 1}}}, {0, 0, {}}, {0, 0, {}}};
  std::vector<int64_t> winners;
  for (const auto& entry : GenerateEntries(settings, 8, TimeSpan::FromDays(1), random)) {
    if (entry.data > 0) winners.push_back(entry.id);
  }
  EXPECT_THAT(winners, testing::ElementsAre(1, 4, 7));
  EXPECT_ANY_THROW(GenerateEntries({}, 1, TimeSpan::FromDays(1), random));
}

TEST(CrownWeeks, BeginOnMondayMorning) {
  const int64_t monday = base::DateTime::Utc(2026, 1, 5, 6, 59).ToUnixSeconds();
  EndOfContentTournamentConfig week;
  week.RollWeeklySchedule(monday - 1);
  EXPECT_EQ(week.id, monday);
  EXPECT_TRUE(week.IsStale(monday));
  week.RollWeeklySchedule(monday);
  EXPECT_EQ(week.from.Seconds(), monday);
  EXPECT_FALSE(week.IsStale(monday - 604800));
  EXPECT_TRUE(week.IsStale(monday - 604801));
}

TEST(CrownWeeks, ThePlayPopupShowsFiveRanksAroundThePlayer) {
  struct Case {
    int players, rank, first, last;
  };
  for (const Case& test : {Case{20, 1, 1, 5}, {20, 3, 1, 5}, {20, 4, 2, 6}, {20, 19, 16, 20}, {3, 3, 1, 3}}) {
    std::vector<kit::RankEntry> all;
    for (int rank = 1; rank <= test.players; ++rank) all.push_back({rank, "", 0, rank == test.rank});
    const std::vector<kit::RankEntry> rows = RowsAroundThePlayer(all);
    EXPECT_EQ(std::pair(rows.front().rank, rows.back().rank), std::pair(test.first, test.last)) << test.rank;
  }
}

}  // namespace
}  // namespace end_of_content
