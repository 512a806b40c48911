/*
 * Checks the rules of a race without a running game: the bots' timelines, the refusal of bad bot
 * settings, the checklist's marks, the racers' starting places and the status of a finished race.
 * Bots are drawn from a fixed seed, so each run sees the same ones. Views and status are fed with
 * standings written out by hand, in which id 0 is the player.
 */
#include <gmock/gmock.h>

#include <set>

#include "base/json.h"
#include "features/race/race_bots.h"
#include "features/race/racers.h"
#include "features/race/testing/race_mocks.h"
#include "features/race/tier_checklist.h"

namespace race {
namespace {

using testing::ElementsAre;
using Entry = kit::PredefinedTournamentParticipantEntry;
using enum TierMark::Outcome;

// The player counts among the players, so 2 give one bot. The tier is 1 throughout.
kit::BotEntries Bots(int32_t players, int32_t target, std::vector<EpisodeRaceBotSetting> profiles) {
  base::Random random(7);
  return GenerateEntries({1, target, players, std::move(profiles)}, random);
}

TEST(RaceBots, OneThatAlwaysWinsCountsUpToTheTarget) {
  const kit::BotEntries entries = Bots(2, 5, {{}});
  // The start at second 0 has an entry of its own, followed by one for each of the five wins.
  ASSERT_EQ(entries.size(), 6u);
  EXPECT_EQ(entries[0], (Entry{1, 0, 0}));
  for (size_t wins = 1; wins < entries.size(); ++wins) {
    EXPECT_EQ(entries[wins].data, static_cast<int32_t>(wins));
    EXPECT_THAT(entries[wins].realSecond - entries[wins - 1].realSecond,
                testing::AllOf(testing::Ge(60), testing::Lt(120)));
  }
  // Five wins take less than 600 seconds, well within a day. They take at least 300, so a race of
  // 100 seconds gives its own length instead.
  EXPECT_EQ(FirstBotWinningSecond(entries, 5, 86'400), entries.back().realSecond);
  EXPECT_EQ(FirstBotWinningSecond(entries, 5, 100), 100);
}

TEST(RaceBots, OnlyALossThatEndsAStreakIsAnEntry) {
  // A loss at a streak of 0 changes nothing, so only the start remains.
  EXPECT_THAT(Bots(2, 5, {{.winRate = 0}}), ElementsAre(Entry{1, 0, 0}));
  const kit::BotEntries entries = Bots(2, 50, {{60, 60, 0.5f}});
  for (size_t index = 1; index < entries.size(); ++index) {
    const int32_t before = entries[index - 1].data;
    EXPECT_TRUE(entries[index].data == before + 1 || (entries[index].data == 0 && before > 0)) << index;
  }
  // The start is one of the zeros, so at least five streaks must have been broken.
  EXPECT_GT(std::ranges::count(entries, 0, &Entry::data), 5);
  EXPECT_LE(entries.back().realSecond, 100 * 60);
}

TEST(RaceBots, TheLastProfileIsASpare) {
  std::set<int32_t> paces;
  // With a target of 1 a bot has its start and one win, which comes after exactly its pace. A 30
  // would show that the last profile had been drawn.
  for (const Entry& entry : Bots(50, 1, {{10, 10, 1}, {20, 20, 1}, {30, 30, 1}})) paces.insert(entry.realSecond);
  EXPECT_THAT(paces, ElementsAre(0, 10, 20));
  EXPECT_THAT(Bots(1, 3, {{}}), testing::IsEmpty());
}

TEST(RaceBots, OneWithItsTimesTheWrongWayRoundIsAnErrorOfItsFileAndNeverRaces) {
  EpisodeRaceTierSettingsData tier;
  const auto read = [&] {
    // The 121 stands against the default maximum of 120, and on the second line of the text, which
    // the message has to name.
    base::ReadJson(base::TypeOf<EpisodeRaceTierSettingsData>(), &tier,
                   "{\"botSettings\": [{},\n{\"timePerLevelMinSeconds\": 121}]}", base::mappedJson, "race.json");
  };
  EXPECT_THAT(read, testing::ThrowsMessage<base::JsonError>(testing::HasSubstr("race.json, line 2: expected")));
  // The list that the failed reading left behind must still do for making bots.
  EXPECT_NO_THROW(Bots(5, 3, tier.botSettings));
}

TEST(RaceViews, TheChecklistMarksWhatIsWonLostAndNext) {
  EXPECT_THAT(MarksByCounts(3, 2, 1, 1, true),
              ElementsAre(TierMark{Completed}, TierMark{Failed, true, true}, TierMark{}));
  EXPECT_THAT(MarksByCounts(3, 3, 2, 1, true),
              ElementsAre(TierMark{Completed}, TierMark{Completed}, TierMark{Failed, true, true}));
  EXPECT_THAT(MarksByStatus(3, 2, EpisodeRacePopupStatus::RaceWonNotLastTier),
              ElementsAre(TierMark{Completed}, TierMark{Completed}, TierMark{Open, true}));
  EXPECT_THAT(MarksByStatus(3, 1, EpisodeRacePopupStatus::RaceLost),
              ElementsAre(TierMark{Failed, true}, TierMark{}, TierMark{}));
}

TEST(RaceViews, RacersSetOffFromWhereTheyWereLastSeenWithThePlayerInTheMiddle) {
  const kit::Standings standings{{4, "D", 1005}, {2, "B", 5}, {0, "", 3}, {1, "A", 0}, {3, "C", 0}};
  ShownStandings before;
  before.Set({{1, "A", 3}, {0, "", 2}});
  std::vector<std::array<int64_t, 3>> ways;
  for (const Racer& racer : RacersOf(standings, before, 5, "car-", 1)) {
    ways.push_back({racer.participant.id, racer.shownBefore, racer.progress});
  }
  // Each row is id, place shown before and progress now. D's 1005 is cut to the target of 5, and
  // B, C and D, unknown to the earlier popup, set off from 0.
  EXPECT_EQ(ways, (std::vector<std::array<int64_t, 3>>{{1, 3, 0}, {2, 0, 5}, {0, 2, 3}, {3, 0, 0}, {4, 0, 5}}));
  EXPECT_EQ(SizeOfLeadingGroup({{1, "", 5}, {2, "", 5}, {0, "", 3}, {3, "", 0}}), 2u);
}

TEST(RaceStatus, FollowsRankAndTier) {
  using enum EpisodeRacePopupStatus;
  EpisodeRaceTournamentMock race;
  race.ResetTier();
  EXPECT_EQ(StatusOf(race.WithParticipants({{0, "", 2}, {1, "", 3}})), RaceLost);
  // A tie for the lead still counts as first.
  EXPECT_EQ(StatusOf(race.WithParticipants({{0, "", 3}, {1, "", 3}})), RaceWonNotLastTier);
  race.StartNextTier();
  // The second step reaches the last tier, as the final status shows.
  race.StartNextTier();
  EXPECT_EQ(StatusOf(race), RaceOngoing);
  EXPECT_EQ(StatusOf(race.AsStarted(false)), RaceWonLastTier);
}

}  // namespace
}  // namespace race
