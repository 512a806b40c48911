/*
 * Checks the arithmetic of the coin refill curve: the coins gathered after a time, the time needed
 * for a number of coins, and curves that begin at minute 0 or have no targets.
 */
#include <gtest/gtest.h>

#include "base/errors.h"
#include "rewards/coins/coin_refill_service.h"

namespace rewards {
namespace {

using base::TimeSpan;

TEST(CoinRefillCalculator, TheCoinsGrowFromTargetToTargetAndAreRoundedUp) {
  const std::vector<RefillTarget> targets{{60, 1}, {240, 3}};
  // At a start cost of 500, 0.9 seconds give nothing because seconds are cut to whole ones, while
  // 3601 give 501 because coins are rounded up.
  const struct {
    double seconds;
    int32_t coins;
  } cases[] = {{-600, 0},   {0, 0},       {0.9, 0},      {1, 1},        {1800, 250}, {3600, 500},
               {3601, 501}, {9000, 1000}, {14400, 1500}, {18000, 1500}, {4e9, 1500}};
  for (const auto& after : cases) {
    EXPECT_EQ(CoinRefillCalculator::CalculateCoins(500, TimeSpan::FromSeconds(after.seconds), targets), after.coins)
        << after.seconds;
  }
}

TEST(CoinRefillCalculator, TellsWhenSoManyCoinsWillHaveGathered) {
  const std::vector<RefillTarget> targets{{60, 1}, {240, 3}};
  for (const auto& [coins, minutes] : {std::pair{0, 0}, {250, 30}, {500, 60}, {1000, 150}, {1500, 240}, {9999, 240}}) {
    EXPECT_EQ(CoinRefillCalculator::TimeUntilCoins(coins, 500, targets), TimeSpan::FromMinutes(minutes)) << coins;
  }
}

TEST(CoinRefillCalculator, ACurveMayBeginAtOnceButNotBeEmpty) {
  // The first target grants 100 at once, and 5 of the 10 minutes add half of the next 100.
  EXPECT_EQ(CoinRefillCalculator::CalculateCoins(100, TimeSpan::FromMinutes(5), {{0, 1}, {10, 2}}), 150);
  EXPECT_THROW(CoinRefillCalculator::CalculateCoins(100, TimeSpan::FromMinutes(5), {}), base::InvalidOperationError);
}

}  // namespace
}  // namespace rewards
