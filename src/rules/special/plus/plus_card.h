/*
 * Carries the number of cards that a plus card brings; generating and placing them is up to the
 * action that clears it.
 */
#pragma once

#include <fmt/core.h>

#include "rules/cards/card.h"

namespace rules {

// Puts new cards under the stock pile.
class PlusCard : public ICard {
 public:
  // Two card types share this class, and the constructor's last argument tells them apart.
  static constexpr CardTypes types{CardType::PlusCard, CardType::HoldSlotSquatterCard};

  PlusCard(CardId id, int numberOfCardsToAdd, CardType type = CardType::PlusCard)
      : ICard(id, type), numberOfCardsToAdd(numberOfCardsToAdd) {}

  int NumberOfCardsToAdd() const { return numberOfCardsToAdd; }
  std::string ToString() const override {
    return fmt::format("PlusCard(Id={}; PlusAmount={})", Id().ToString(), numberOfCardsToAdd);
  }

 private:
  int numberOfCardsToAdd;
};

}  // namespace rules
