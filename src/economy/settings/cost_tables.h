#pragma once

#include <cstdint>
#include <vector>

#include "base/describe_fwd.h"

// In both tables a row holds from its level up to that of the next. No cost is ever below 0.
namespace economy {

struct GameStartCostSetting {
  static void Describe(base::Describing<GameStartCostSetting>& type);
  bool operator==(const GameStartCostSetting&) const = default;

  int32_t level = 0;
  int32_t cost = 0;
  // The cost rises by costIncrement every so many levels; never, if this is below 1.
  int32_t levelIncrement = 0;
  int32_t costIncrement = 0;
};

struct BoosterCostSetting {
  static void Describe(base::Describing<BoosterCostSetting>& type);
  bool operator==(const BoosterCostSetting&) const = default;

  int32_t level = 0;
  // Shares, in spite of their names: 0.5 is half.
  float costPercentageOfGameStart = 0;
  float purchaseInSameRoundIncrementPercentage = 0;
  int32_t maxNumPurchaseInSameRoundWithCostIncrement = 0;
};

// The entry fee. Without a row for the level it is 0, and that is logged.
int32_t CalculateGameStartCost(const std::vector<GameStartCostSetting>& table, int32_t levelOrdinal);

// The price of a booster that is bought for the n-th time in a round; 0 and 1 both mean the first.
int32_t CalculateBoosterCost(const std::vector<BoosterCostSetting>& table, int32_t levelOrdinal, int32_t gameStartCost,
                             int32_t numPurchaseInRound);

// In single precision, cut toward zero.
int32_t ShareOf(float share, int64_t coins);

// The row of the highest level that is not above the given one, and the first of several such; null if there is none.
template <class Row>
const Row* RowForLevel(const std::vector<Row>& table, int32_t levelOrdinal) {
  const Row* best = nullptr;
  for (const Row& row : table) {
    if (row.level <= levelOrdinal && (!best || row.level > best->level)) best = &row;
  }
  return best;
}

}  // namespace economy
