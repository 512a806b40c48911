/*
 * Defines ranks, suits and colours, once as cards have them and once as levels ask for them, with
 * the small steps between them. The numbers are part of the design: ranks run from 0 without a gap
 * so that neighbours can be found by modulo, and plain suits keep their number in both forms so
 * that a cast converts them.
 */
#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <string>

#include "base/enum.h"

namespace rules {

ENUM(CardRank, A = 0, N2 = 1, N3 = 2, N4 = 3, N5 = 4, N6 = 5, N7 = 6, N8 = 7, N9 = 8, N10 = 9, J = 10, Q = 11, K = 12);
ENUM(CardSuit, Hearts = 1, Clubs = 2, Spades = 3, Diamonds = 4);
ENUM(SuitColor, Red = 0, Black = 1);

// Rank and suit as a level asks for them.
ENUM(CardRankDefinition, Random = 0, A = 1, N2 = 2, N3 = 3, N4 = 4, N5 = 5, N6 = 6, N7 = 7, N8 = 8, N9 = 9, N10 = 10,
     J = 11, Q = 12, K = 13);
ENUM(CardSuitDefinition, Random = 0, Hearts = 1, Clubs = 2, Spades = 3, Diamonds = 4, RandomRed = 9, RandomBlack = 10);

// Has to equal the number of CardRank values, since the neighbour functions wrap at it.
inline constexpr int rankCount = 13;

struct RankAndSuit {
  CardRank Rank = CardRank::A;
  CardSuit Suit = CardSuit::Hearts;

  bool operator==(const RankAndSuit&) const = default;
  std::string ToString() const;
};

// Zero is neither red nor black, which lets GetColor and ToCardSuitDefinition refuse a value that
// is no suit.
constexpr bool IsRed(CardSuit suit) {
  return suit == CardSuit::Hearts || suit == CardSuit::Diamonds;
}
constexpr bool IsBlack(CardSuit suit) {
  return suit == CardSuit::Clubs || suit == CardSuit::Spades;
}
SuitColor GetColor(CardSuit suit);
std::array<CardSuit, 2> GetSuits(SuitColor color);

// The king and the ace are neighbours.
constexpr CardRank GetSuccessor(CardRank rank) {
  // For a king this is (12 + 1) % 13 = 0, the ace.
  return static_cast<CardRank>((static_cast<int>(rank) + 1) % rankCount);
}
constexpr CardRank GetPredecessor(CardRank rank) {
  // rankCount is added first because -1 % 13 stays -1 in C++. For an ace this gives (0 + 13 - 1) %
  // 13 = 12, the king.
  return static_cast<CardRank>((static_cast<int>(rank) + rankCount - 1) % rankCount);
}
// "Ace", "2" ... "10", "Jack", "Queen", "King".
std::string ToStringPretty(CardRank rank);

CardRank ToCardRank(CardRankDefinition definition);
CardRankDefinition ToRankDefinition(CardRank newRank);
// A random red suit gives hearts and a random black one clubs.
CardSuit ToCardSuit(CardSuitDefinition definition);
CardSuitDefinition ToCardSuitDefinition(CardSuit suit);
constexpr CardSuitDefinition RandomSuitOf(SuitColor color) {
  return color == SuitColor::Red ? CardSuitDefinition::RandomRed : CardSuitDefinition::RandomBlack;
}
constexpr SuitColor Opposite(SuitColor color) {
  return color == SuitColor::Red ? SuitColor::Black : SuitColor::Red;
}

}  // namespace rules
