/*
 * Works out entry fees and booster prices from level tables. Each calculation picks the row for
 * the level, applies the row's increments and passes the result through AsPrice. A level without a
 * row is logged and costs 0.
 */
#include "economy/settings/cost_tables.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/believable.h"
#include "base/numbers.h"
#include "base/type.h"
#include "framework/logging.h"

namespace economy {
namespace {

// The tables come from the server. A slip in them must not turn a price into a payment.
int32_t AsPrice(int64_t coins) {
  // Clamps before narrowing, since a large 64-bit value cast first could wrap to a negative price.
  return static_cast<int32_t>(std::clamp<int64_t>(coins, 0, INT32_MAX));
}

}  // namespace

DESCRIBE(GameStartCostSetting) {
  type.FIELD(level).FIELD(cost).FIELD(levelIncrement).FIELD(costIncrement);
}
LIMITS(GameStartCostSetting, {"cost", 0, 100'000}, {"costIncrement", 0, 10'000});

DESCRIBE(BoosterCostSetting) {
  type.FIELD(level)
      .FIELD(costPercentageOfGameStart)
      .FIELD(purchaseInSameRoundIncrementPercentage)
      .FIELD(maxNumPurchaseInSameRoundWithCostIncrement);
}
LIMITS(BoosterCostSetting, {"costPercentageOfGameStart", 0, 100}, {"purchaseInSameRoundIncrementPercentage", 0, 100});

int32_t ShareOf(float share, int64_t coins) {
  return base::Truncate<int32_t>(share * static_cast<float>(coins));
}

int32_t CalculateGameStartCost(const std::vector<GameStartCostSetting>& table, int32_t levelOrdinal) {
  const GameStartCostSetting* row = RowForLevel(table, levelOrdinal);
  if (!row) {
    framework::ConsoleLog::Error(fmt::format("Missing cost for level ordinal: {}", levelOrdinal));
    return 0;
  }
  // An increment below 1 would divide by zero or count backwards, so it means no steps. With a row
  // at level 10, cost 200, and 50 more every 5 levels, level 22 has 12 / 5 = 2 steps and costs
  // 300.
  const int64_t steps = row->levelIncrement < 1 ? 0 : (int64_t{levelOrdinal} - row->level) / row->levelIncrement;
  return AsPrice(row->cost + row->costIncrement * steps);
}

int32_t CalculateBoosterCost(const std::vector<BoosterCostSetting>& table, int32_t levelOrdinal, int32_t gameStartCost,
                             int32_t numPurchaseInRound) {
  const BoosterCostSetting* row = RowForLevel(table, levelOrdinal);
  if (!row) {
    framework::ConsoleLog::Warning(fmt::format("Missing booster cost for level ordinal: {}", levelOrdinal));
    return 0;
  }
  int32_t cost = AsPrice(ShareOf(row->costPercentageOfGameStart, gameStartCost));
  // Starting at 1 leaves purchases 0 and 1 at the base price, and the row's maximum freezes the
  // price from that purchase on.
  const int32_t lastRaised = std::min(numPurchaseInRound, row->maxNumPurchaseInSameRoundWithCostIncrement);
  for (int32_t purchase = 1; purchase < lastRaised; ++purchase) {
    // Raises compound, each cut to whole coins: a base of 100 with a share of 0.5 costs 150 the
    // second time and 225 the third.
    cost = AsPrice(int64_t{cost} + ShareOf(row->purchaseInSameRoundIncrementPercentage, cost));
  }
  return cost;
}

}  // namespace economy
