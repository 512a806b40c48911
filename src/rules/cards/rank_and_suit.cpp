/*
 * Converts ranks, suits and colours to text and between the form a card has and the form a level
 * asks for. Rank numbers differ by one between the two forms, because zero means Random in a
 * level, while plain suits have the same number in both. Conversions towards the level's form
 * check their input first and throw for a value outside the enum.
 */
#include "rules/cards/rank_and_suit.h"

#include "base/errors.h"

namespace rules {

std::string RankAndSuit::ToString() const {
  return base::TextOf(Rank) + " " + base::TextOf(Suit);
}

SuitColor GetColor(CardSuit suit) {
  if (IsRed(suit)) return SuitColor::Red;
  if (IsBlack(suit)) return SuitColor::Black;
  throw base::ArgumentOutOfRangeError("suit", "Not a suit: " + base::TextOf(suit));
}

std::array<CardSuit, 2> GetSuits(SuitColor color) {
  if (color == SuitColor::Red) return {CardSuit::Hearts, CardSuit::Diamonds};
  if (color == SuitColor::Black) return {CardSuit::Clubs, CardSuit::Spades};
  throw base::ArgumentOutOfRangeError("color", "Not a color: " + base::TextOf(color));
}

std::string ToStringPretty(CardRank rank) {
  if (rank == CardRank::A) return "Ace";
  if (rank == CardRank::J) return "Jack";
  if (rank == CardRank::Q) return "Queen";
  if (rank == CardRank::K) return "King";
  // The stored number is one below the printed one: N7 holds 6 and gives "7".
  if (rank >= CardRank::N2 && rank <= CardRank::N10) return std::to_string(static_cast<int>(rank) + 1);
  return base::TextOf(rank);
}

CardRank ToCardRank(CardRankDefinition definition) {
  // Random is 0 and would become -1, which is no rank. CardRankDefinition::N5, which is 5, becomes
  // 4, the value of CardRank::N5.
  if (definition == CardRankDefinition::Random)
    throw base::InvalidOperationError("Cannot convert Random rank definition");
  return static_cast<CardRank>(static_cast<int>(definition) - 1);
}

CardRankDefinition ToRankDefinition(CardRank newRank) {
  if (newRank < CardRank::A || newRank > CardRank::K) {
    throw base::ArgumentOutOfRangeError("newRank", "Not a rank: " + base::TextOf(newRank));
  }
  return static_cast<CardRankDefinition>(static_cast<int>(newRank) + 1);
}

CardSuit ToCardSuit(CardSuitDefinition definition) {
  if (definition == CardSuitDefinition::Random)
    throw base::InvalidOperationError("Cannot convert Random suit definition");
  // The two coloured choices, 9 and 10, must be handled before the cast, since no CardSuit has
  // those numbers.
  if (definition == CardSuitDefinition::RandomRed) return CardSuit::Hearts;
  if (definition == CardSuitDefinition::RandomBlack) return CardSuit::Clubs;
  return static_cast<CardSuit>(definition);
}

CardSuitDefinition ToCardSuitDefinition(CardSuit suit) {
  if (!IsRed(suit) && !IsBlack(suit)) throw base::ArgumentOutOfRangeError("suit", "Not a suit: " + base::TextOf(suit));
  return static_cast<CardSuitDefinition>(suit);
}

}  // namespace rules
