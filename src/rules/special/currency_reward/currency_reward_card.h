#pragma once

#include "rules/cards/card.h"
#include "rules/economy/currency.h"

namespace rules {

// A coin card. It is collected as soon as it is uncovered.
class CurrencyRewardCard final : public ICard {
 public:
  static constexpr CardTypes types{CardType::CurrencyRewardCard};

  CurrencyRewardCard(CardId id, Currency reward) : ICard(id, CardType::CurrencyRewardCard), reward(reward) {}

  // Before the level's multiplier.
  Currency Reward() const { return reward; }

 private:
  Currency reward;
};

}  // namespace rules
