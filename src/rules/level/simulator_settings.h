#pragma once

#include <vector>

#include "base/object.h"
#include "rules/economy/currency.h"
#include "rules/level/streak_settings.h"

namespace rules {

ENUM(ShufflingStrategy, OnePlusOneDecks = 0, TwoShuffledDecks = 1, RandomInLayout = 2);
ENUM(EgpRiggingMode, DoNotRig = 0, RigFirstUseOnly = 1, RigAllUses = 2);

// Where in the stock pile a colour bomb may be put.
class IColorbombSettings : public virtual base::Object {
 public:
  virtual int32_t ColorbombOffsetFromStockpileStart() const = 0;
  virtual int32_t ColorbombOffsetFromStockpileEnd() const = 0;
  virtual int32_t ColorbombDefaultOffset() const = 0;
};

// The tuning of the rules. Simulators on several threads may read one object at the same time.
class ISimulatorSettings : public virtual base::Object {
 public:
  virtual int32_t NumberOfCardsYouGetWhenYouBuyCards() const = 0;
  virtual rules::ShufflingStrategy ShufflingStrategy() const = 0;
  virtual void SetShufflingStrategy(rules::ShufflingStrategy strategy) = 0;
  // 0 leaves each level its own seed.
  virtual int32_t ForcedSeedForLevels() const = 0;
  virtual const IStreakSettings& GetStreakSettings() const = 0;
  virtual Currency GetCurrencyRewardCardReward() const = 0;
  virtual Currency GetGameStartCost() const = 0;
  // The first paid use of an item in a level has the ordinal 1.
  virtual Currency GetItemCost(ItemType item, int32_t purchaseOrdinal) const = 0;
  virtual const IColorbombSettings& GetColorbombSettings() const = 0;
  virtual int32_t GetPlus2Cards() const = 0;
  virtual bool MovingLockTriggerOnDraw() const = 0;
  virtual rules::EgpRiggingMode EgpRiggingMode() const = 0;
  // In percent, one for each draw in a row.
  virtual std::vector<int32_t> GetRegularCardsRiggingChances(int32_t levelOrdinal) const = 0;
  virtual std::vector<int32_t> GetEgpCardsRiggingChances(int32_t levelOrdinal) const = 0;
};

}  // namespace rules
