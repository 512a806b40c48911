/*
 * Pins down the arithmetic of prices and rewards, then checks by simulation that the shipped
 * numbers make a playable game. The first tests fill small tables by hand, so that each expected
 * amount can be worked out on paper. The last one loads the shipped settings and lets a thousand
 * simulated players go through 120 levels for each number of undos. Changing the shipped fees,
 * undo costs, win factors or starting balance can therefore break it though no code has changed.
 */
#include "economy/settings/economy_settings.h"

#include <gmock/gmock.h>

#include "base/random.h"
#include "contracts/testing/test_settings.h"
#include "economy/inventory/in_memory_inventory.h"
#include "economy/rewards/scaled_coins_conversion.h"
#include "economy/testing/dummy_rewards_service.h"
#include "framework/testing/test_context.h"
#include "levels/testing/mock_services.h"

namespace economy {
namespace {

using rules::ItemType;
using testing::ElementsAre;

// The context is declared first, so it is built before the settings and destroyed after them. It
// also collects the errors that the tests expect.
struct Prices : testing::Test {
  framework::TestContext context;
  EconomySettings economy;
};

TEST_F(Prices, TheEntryFeeRisesInSteps) {
  // The rows stand in descending order on purpose of the lookup: level 9 must still find the row
  // of level 1, whose zero step keeps the fee flat.
  economy.gameStartCostSettings = {{10, 200, 5, 20}, {1, 100, 0, 0}};
  for (const auto& [level, fee] : std::map<int, int>{{0, 0}, {9, 100}, {10, 200}, {14, 200}, {15, 220}, {27, 260}}) {
    EXPECT_EQ(economy.GetGameStartCostForLevel(level).Amount, fee) << level;
  }
  EXPECT_THAT(context.log.Errors(), ElementsAre("Missing cost for level ordinal: 0"));
}

TEST_F(Prices, ABoosterGetsDearerWithinARound) {
  std::vector<int32_t> costs;
  // Ordinal 0 is asked for as well and must cost the same as the first purchase.
  for (int purchase = 0; purchase <= 4; ++purchase)
    costs.push_back(CalculateBoosterCost({{1, 0.5f, 0.25f, 3}}, 1, 1000, purchase));
  EXPECT_THAT(costs, ElementsAre(500, 500, 625, 781, 781));
  // 0.35 × 999 is 349.65, and the fraction is dropped, not rounded.
  EXPECT_EQ(CalculateBoosterCost({{1, 0.35f, 0, 5}}, 1, 999, 4), 349);
  // A limit of 1 allows no growth at all. As a float, 0.7 lies slightly below 0.7, so cutting off
  // the exact product would give 699 instead of 700.
  EXPECT_EQ(CalculateBoosterCost({{1, 0.7f, 0.5f, 1}}, 1, 1000, 4), 700);
}

TEST_F(Prices, NeverFallBelowZeroOrWrapAround) {
  // Two steps of -60 would make 100 - 120 = -20.
  EXPECT_EQ(CalculateGameStartCost({{1, 100, 1, -60}}, 3), 0);
  EXPECT_EQ(CalculateGameStartCost({{1, 100, 1, INT32_MAX}}, 3), INT32_MAX);
  EXPECT_EQ(CalculateBoosterCost({{1, -1, 0, 0}}, 1, 100, 1), 0);
  EXPECT_EQ(CalculateBoosterCost({{1, 1, -3, 5}}, 1, 100, 2), 0);
  // Doubling 39 times from 100 goes far beyond 32 bits, so the cost has to stop at the largest
  // value.
  EXPECT_EQ(CalculateBoosterCost({{1, 1, 1, 50}}, 1, 100, 40), INT32_MAX);
}

TEST_F(Prices, ScaledCoinsFollowTheFeeAndRoundHalvesToEven) {
  // With these fees one scaled coin is worth 0.25, 2.5 and 3.5 coins. The last two are halves,
  // which go to the even neighbours 2 and 4.
  economy.gameStartCostSettings = {{1, 250}, {2, 2500}, {3, 3500}};
  economy.shopScaledCoinsSettings = {{1, 1}, {100, 1.5f}};
  InMemoryInventoryService inventory;
  DummyRewardsService rewards(inventory);
  const ScaledCoinsConversionService conversion(economy, rewards);
  EXPECT_EQ(conversion.ConvertAmount(500, 1, ItemType::ScaledCoins), 125);
  EXPECT_EQ(conversion.ConvertAmount(1, 2, ItemType::ScaledCoins), 2);
  EXPECT_EQ(conversion.ConvertAmount(-1, 2, ItemType::ScaledCoins), -2);
  EXPECT_EQ(conversion.ConvertAmount(1, 3, ItemType::ScaledCoins), 4);
  for (const auto& [level, coins] : std::map<int, int>{{0, 100}, {50, 100}, {100, 150}, {224, 150}, {225, 160}}) {
    EXPECT_EQ(conversion.ConvertAmount(100, level, ItemType::ShopScaledCoins), coins) << level;
  }
  // Plain coins are already an amount, so asking to convert them is an error.
  EXPECT_THROW(conversion.ConvertItem({ItemType::Coins, 1}, 1), base::InvalidOperationError);
}

TEST_F(Prices, APostcardBeginsWithItsShareOfAFee) {
  economy.gameStartCostSettings = {{1, 150}};
  const SingleReward undo{RewardType::Undo, 1};
  // The first row has a share of 0, and then no coin item may appear, not even one of zero coins.
  economy.postcardRewardSettings = {{0, 1, {undo}}, {2, 1, {undo}}};
  EXPECT_THAT(economy.GetPostcardReward(0), ElementsAre(undo));
  EXPECT_THAT(economy.GetPostcardReward(1), ElementsAre(SingleReward(RewardType::Coins, 300), undo));
}

TEST_F(Prices, DefaultAndPeriodicRewardsAreCutDownToWholeCoins) {
  levels::AddMockLevelServices(context);
  // An odd fee leaves halves: 2.5 × 151 = 377.5 must become 377, where rounding to even would give
  // 378.
  economy.gameStartCostSettings = {{1, 151}};
  economy.periodicRewardSetting = {2.5f, 60};
  EXPECT_EQ(economy.GetPeriodicRewardForLevel(1).Amount(), 377);
  EXPECT_THAT(economy.GetPostcardReward(-1),
              ElementsAre(SingleReward(RewardType::Coins, 226), SingleReward(RewardType::UfoPreGameBoosterTLB2, 1)));
}

// How many of a hundred tries win each of the levels. A bonus level cannot be lost.
constexpr int winRates[120] = {
    100, 100, 100, 100, 100, 100, 100, 100, 100, 100, 100, 100, 100, 81, 81, 79, 66,  92, 63,  41, 78,  100, 80, 65,
    43,  82,  100, 98,  60,  100, 45,  99,  83,  81,  63,  83,  61,  77, 42, 91, 100, 64, 80,  58, 80,  93,  42, 79,
    65,  27,  93,  82,  80,  63,  100, 81,  62,  78,  42,  79,  81,  63, 41, 82, 65,  92, 80,  62, 100, 64,  81, 60,
    44,  79,  26,  92,  78,  63,  84,  82,  40,  100, 63,  79,  66,  45, 79, 63, 93,  26, 83,  60, 63,  80,  62, 100,
    45,  82,  62,  27,  80,  65,  46,  81,  59,  62,  44,  100, 66,  27, 78, 59, 43,  80, 100, 64, 41,  81,  62, 29};

// In entry fees for each level won: somewhat less than the features pay a regular player in coins (docs/calendar.md).
constexpr float shareOfFeatures = 0.65f;

// Counts nothing but fees, undos, the coins of a win and that share: no streaks, no spare cards and no free boosters.
bool PlaysThrough(const EconomySettings& economy, int undosInARound, base::Random& random) {
  // The mean of 1.05 and 1.1 is 1.075. With the share of 0.65 a win returns about 1.725 fees, so
  // without undos a level pays for itself from a win rate of about 58 percent.
  const float meanWin = (economy.levelWonCoinsRewardFactorLow + economy.levelWonCoinsRewardFactorHigh) / 2;
  int64_t coins = economy.startingBalance;
  for (int level = 1; level <= 120;) {
    const int64_t fee = economy.GetGameStartCostForLevel(level).Amount;
    // The balance is tested only here. Undos may push it below zero for a moment, and a win in the
    // same round may lift it again.
    if (coins < fee) return false;
    coins -= fee;
    for (int undo = 1; undo <= undosInARound; ++undo)
      coins -= economy.GetBoosterCostForLevel(economy.undoCostSettings, undo, level).Amount();
    // A lost round repeats the level, and its fee and undos stay spent. A rate of 100 never loses,
    // since the number drawn is below 100.
    if (random.Next(100) >= winRates[level - 1]) continue;
    coins += ShareOf(meanWin + shareOfFeatures, fee);
    ++level;
  }
  return true;
}

TEST_F(Prices, TheShippedOnesCarryAThriftyPlayerThroughAndACarelessOneNot) {
  contracts::AddTestSettings(context);
  // One seeded generator serves all three runs in turn, so the counts are repeatable, but adding
  // or reordering runs changes the later ones.
  base::Random random(1);
  const auto playersThrough = [&](int undosInARound) {
    int count = 0;
    for (int player = 0; player < 1000; ++player) count += PlaysThrough(Settings::Economy(), undosInARound, random);
    std::printf("%d undos in a round: %d of 1000 players\n", undosInARound, count);
    return count;
  };
  EXPECT_GE(playersThrough(0), 950);
  EXPECT_LE(playersThrough(1), 500);
  EXPECT_LE(playersThrough(2), 50);
}

}  // namespace
}  // namespace economy
