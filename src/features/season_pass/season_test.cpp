/*
 * Checks the arithmetic of a season and its bonus bank without a running game. The season tests
 * share one small table with a gap in its tier numbers and vary the points, the pass or the bank's
 * tier. The payout test needs no season and rests on the default settings.
 */
#include "features/season_pass/season.h"

#include <gmock/gmock.h>

namespace season_pass {
namespace {

using economy::RewardType;
using rules::InventoryItem;
using rules::ItemType;

SeasonPassSeasonUserData SeasonWith(int32_t points) {
  const std::vector<economy::SingleReward> coins{{RewardType::Coins, 100}};
  const std::vector<economy::SingleReward> undo{{RewardType::Undo, 1}};
  // A row holds number, points, free and premium rewards. The rows are out of order and 4 is
  // missing, so the ladder is 1, 2, 3, complete at 0, 5 and 10 points, and tier 5 is never
  // reached.
  auto data = SeasonPassSeasonUserData::Join(
      1, 39, {{{1, 0, coins, undo}, {3, 5, coins, undo}, {2, 5, undo, coins}, {5, 5, coins, undo}}});
  data.Points = points;
  return data;
}

TEST(Season, PointsFillTheTiersUpToTheFirstGapInTheirNumbers) {
  const SeasonPassSettings settings;
  const struct {
    int32_t points, current, lastCompleted, meter;
  } cases[] = {{0, 2, 1, 0}, {4, 2, 1, 4}, {5, 3, 2, 0}, {7, 3, 2, 2}, {10, 3, 3, 5}, {20, 3, 3, 5}};
  for (const auto& expected : cases) {
    SCOPED_TRACE(expected.points);
    const SeasonPassSeason season(SeasonWith(expected.points), false, settings);
    EXPECT_EQ(season.CurrentTier().Id, expected.current);
    EXPECT_EQ(season.LastCompletedTier(), expected.lastCompleted);
    EXPECT_EQ(season.Meter().points, expected.meter);
  }
  const SeasonPassSeason none({}, false, settings);
  EXPECT_EQ(none.CurrentTier().Id, 1);
  EXPECT_FALSE(none.CanClaimAnyReward());
}

TEST(Season, UnclaimedRewardsAreMergedAndATierWithoutARecordIsUnclaimed) {
  const SeasonPassSettings settings;
  SeasonPassSeasonUserData data = SeasonWith(5);
  // With no records left, tiers 1 and 2 each owe 100 coins and one undo, which merge into 200 and
  // 2.
  data.TiersUserData.clear();
  EXPECT_THAT(SeasonPassSeason(data, true, settings).UnclaimedRewards(),
              testing::ElementsAre(InventoryItem{ItemType::Coins, 200}, InventoryItem{ItemType::Undo, 2}));
  // With tier 1's free coins claimed and no pass, only the free undo of tier 2 remains.
  data.MarkClaimed(1, false);
  EXPECT_THAT(SeasonPassSeason(data, false, settings).UnclaimedRewards(),
              testing::ElementsAre(InventoryItem{ItemType::Undo, 1}));
}

TEST(Season, ALadderThatEndsBeforeTheBanksTierOpensItWithItsLast) {
  const struct {
    int32_t points, tierOfTheBank, opensAt;
    bool isOpen;
  } cases[] = {{10, 4, 3, true}, {9, 4, 3, false}, {5, 2, 2, true}};
  for (const auto& expected : cases) {
    SeasonPassSettings settings;
    settings.bonusBankEnabled = true;
    settings.bonusBankUnlockTier = expected.tierOfTheBank;
    const SeasonPassSeason season(SeasonWith(expected.points), true, settings);
    EXPECT_EQ(season.BonusBank().UnlockTier, expected.opensAt);
    EXPECT_EQ(season.BonusBank().Unlocked, expected.isOpen) << expected.points;
  }
}

TEST(Season, TheBankPaysWholeStepsOnly) {
  const SeasonPassSettings settings;
  const struct {
    int32_t points, held, paid;
    bool isFull;
  } cases[] = {{1, 572, 0, false},
               {6, 3'429, 0, false},
               {7, 4'000, 4'000, false},
               {69, 39'429, 36'000, false},
               {70, 40'000, 40'000, true}};
  for (const auto& expected : cases) {
    SCOPED_TRACE(expected.points);
    const SeasonPassBonusBank bank{.settings = &settings, .Points = expected.points, .Unlocked = true};
    EXPECT_EQ(bank.CurrentAmount(), expected.held);
    EXPECT_EQ(bank.RewardAmount(), expected.paid);
    EXPECT_EQ(bank.Claimable(), expected.paid > 0);
    EXPECT_EQ(bank.IsFull(), expected.isFull);
  }
}

}  // namespace
}  // namespace season_pass
