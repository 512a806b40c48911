/*
 * Gives callers the prices and streak tuning of a level through pure virtual getters, so they
 * depend on no particular source of settings. Several costs take a purchaseOrdinal, so a price can
 * differ from one purchase to the next.
 */
#pragma once

#include "base/object.h"
#include "rules/economy/currency.h"

namespace economy {

// What the economy settings say about playing a level, at the player's current level: Settings::Get<ILevelEconomy>().
class ILevelEconomy : public virtual base::Object {
 public:
  // The fields have no initializers, so a plain "Tuning t;" holds indeterminate values until all
  // five are set.
  struct Tuning {
    int32_t endGameNumberOfCardsWhenBuyingCards;
    float streakRewardCoinsFactor;
    float tableauStreakStartMultiplier;
    float tableauStreakMaxMultiplier;
    float tableauStreakMultiplierIncrement;
  };

  virtual rules::Currency GetGameStartCost() const = 0;
  virtual rules::Currency GetCurrencyRewardCardReward() const = 0;
  virtual rules::Currency GetUndoCost(int32_t purchaseOrdinal) const = 0;
  virtual rules::Currency GetWildCardCost(int32_t purchaseOrdinal) const = 0;
  virtual rules::Currency GetEGPCost(int32_t purchaseOrdinal) const = 0;
  virtual rules::Currency GetLollipopCost(int32_t purchaseOrdinal) const = 0;
  virtual Tuning LevelTuning() const = 0;
};

}  // namespace economy
