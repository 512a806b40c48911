/*
 * Checks the generated stars through GenerateBotEntries alone: first the seconds within one day,
 * then the shares of the days over many seeds.
 */
#include "features/tournaments/leagues/league_bots.h"

#include <gmock/gmock.h>

#include <set>

namespace tournaments {
namespace {

using base::TimeSpan;
using testing::AllOf;
using testing::ElementsAre;
using testing::Ge;
using testing::Le;

// The seconds of the stars of a bot that plays one day.
std::vector<int32_t> MomentsOf(int32_t stars, std::vector<PlayTimeSpan> windows) {
  // One day is a seventh of the week, so seven times the stars leaves the wanted number for it.
  // Equal bounds leave the draws no choice.
  const LeagueBotSetting profile{"", 7 * stars, 7 * stars, 7, stars, stars, std::move(windows)};
  base::Random random(1);
  std::vector<int32_t> moments;
  for (const auto& entry : GenerateBotEntries(1, profile, TimeSpan::FromDays(1), random)) {
    if (entry.data > 0) moments.push_back(entry.realSecond);
  }
  return moments;
}

// The jitter is at most 30 seconds either way.
auto Around(int32_t second) {
  return AllOf(Ge(second - 30), Le(second + 30));
}

TEST(LeagueBots, StarsAreSpreadOverTheWindowsOfADay) {
  // Three stars in a minute are 20 seconds apart, too close for jitter, so the seconds are exact.
  EXPECT_THAT(MomentsOf(3, {{10, 0, 10, 1}}), ElementsAre(36000, 36020, 36040));
  EXPECT_THAT(MomentsOf(2, {{10, 0, 11, 30}}), ElementsAre(AllOf(Ge(36000), Le(36030)), Around(38700)));
  // Two thirds of the time get 2 stars and the remainder, so 3 come 2400 seconds apart and the
  // fourth at 20:00.
  EXPECT_THAT(MomentsOf(4, {{8, 0, 10, 0}, {20, 0, 21, 0}}),
              ElementsAre(Around(28800), Around(31200), Around(33600), Around(72000)));
  EXPECT_THAT(MomentsOf(4, {}), ElementsAre());
}

TEST(LeagueBots, TheWeeksStarsFallOnTheActiveDaysWithinTheirBounds) {
  const LeagueBotSetting profile{"", 20, 20, 3, 5, 10, {{10, 0, 12, 0}}};
  std::set<int32_t> daysSeen;
  // The bounds must hold for every seed, while the seven days need to turn up only over all of
  // them.
  for (int32_t seed = 0; seed < 30; ++seed) {
    base::Random random(seed);
    const kit::BotEntries entries = GenerateBotEntries(4, profile, TimeSpan::FromDays(7), random);
    EXPECT_EQ(entries.front(), (kit::PredefinedTournamentParticipantEntry{4, 0, 0}));
    EXPECT_EQ(entries.back().data, 20);
    std::map<int32_t, int32_t> starsByDay;
    // Index 0 is the entry without stars and would count as one.
    for (size_t index = 1; index < entries.size(); ++index) ++starsByDay[entries[index].realSecond / 86400];
    EXPECT_EQ(starsByDay.size(), 3u);
    for (const auto& [day, stars] : starsByDay) {
      EXPECT_THAT(stars, AllOf(Ge(5), Le(10)));
      daysSeen.insert(day);
    }
  }
  EXPECT_THAT(daysSeen, ElementsAre(0, 1, 2, 3, 4, 5, 6));
}

}  // namespace
}  // namespace tournaments
