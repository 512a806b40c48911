/*
 * Names the kinds of streak and what they pay, and declares the settings that the streak modules
 * read for lengths, rewards and multipliers.
 */
#pragma once

#include "base/object.h"
#include "rules/cards/card_fwd.h"
#include "rules/economy/currency.h"

namespace rules {

ENUM(StreakType, Simple = 0, RedSuit = 1, BlackSuit = 2, Pattern = 3);
ENUM(StreakRewardType, Coins = 0, Cards = 1, Wildcard = 2, Colorbomb = 3);
ENUM(StreakBonusCheering, None = 0, Sweet = 1, Tasty = 2, Delicious = 3, Divine = 4);

// A streak of one colour or of alternating colours pays double.
inline constexpr int initialMultiplierValue = 1;
inline constexpr int streakMultiplierValue = 2;

struct StreakReward {
  Currency CoinsReward{};
  int32_t StarsReward = 0;
  StreakRewardType RewardType = StreakRewardType::Coins;
  StreakBonusCheering BonusCheering = StreakBonusCheering::None;
  Cards CardsReward{};
};

// Streak keeps a reference to this object, so it must outlive the module.
class IStreakSettings : public virtual base::Object {
 public:
  virtual bool HintEnabled() const = 0;
  virtual float TableauStreakStartMultiplier() const = 0;
  virtual float TableauStreakMaxMultiplier() const = 0;
  // Added after each rewarded card until the maximum is reached; a draw from the stock sets the
  // multiplier back to its start value.
  virtual float TableauStreakMultiplierIncrement() const = 0;
  // Without its cards, which the simulator makes.
  virtual StreakReward GetStreakReward(int32_t completedStreaks, StreakType streakType, int32_t multiplier) const = 0;
  virtual StreakRewardType GetStreakRewardType(int32_t completedStreaks) const = 0;
  // Streak passes the number of streaks already completed, so 0 asks for the length of the first
  // one.
  virtual int32_t GetStreakLength(int32_t completedStreaks) const = 0;
};

}  // namespace rules
