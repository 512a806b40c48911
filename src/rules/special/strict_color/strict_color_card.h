#pragma once

#include <fmt/core.h>

#include "rules/cards/regular_card.h"

namespace rules {

// The suit that stands for a colour on the cards that show only that.
constexpr CardSuit GetCardSuitForColor(SuitColor color) {
  if (color == SuitColor::Red) return CardSuit::Diamonds;
  return color == SuitColor::Black ? CardSuit::Clubs : CardSuit::Spades;
}

// Goes onto, and takes, only cards of its own colour.
class StrictColorCard final : public RegularCard {
 public:
  static constexpr CardTypes types{CardType::StrictColorCard};

  StrictColorCard(CardId id, SuitColor color, CardRank rank)
      : RegularCard(id, CardType::StrictColorCard, {rank, GetCardSuitForColor(color)}) {}

  std::string ToString() const override {
    return fmt::format("StrictColorCard({}; {} of {} Suit)", Id().ToString(), ToStringPretty(Rank()),
                       base::TextOf(Color()));
  }
};

}  // namespace rules
