#pragma once

#include <fmt/core.h>

#include "rules/cards/clearing_rule.h"

namespace rules {

// Has no rank: it goes onto, and takes, any card of its colour, and any other suit card.
class SuitCard final : public IFlippableCard {
 public:
  static constexpr CardTypes types{CardType::SuitCard};

  SuitCard(CardId id, SuitColor color) : IFlippableCard(id, CardType::SuitCard), color(color), suits(GetSuits(color)) {}

  SuitColor Color() const { return color; }
  const std::array<CardSuit, 2>& Suits() const { return suits; }

  bool CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard) const override {
    return IsFacingUp() && IsOnTopAndFits(*this, tableau, holdSlot, lastDiscardedCard);
  }
  std::string ToString() const override {
    return fmt::format("SuitCard({}; {}, {})", Id().ToString(), base::TextOf(suits[0]), base::TextOf(suits[1]));
  }

 private:
  SuitColor color;
  std::array<CardSuit, 2> suits;
};

}  // namespace rules
