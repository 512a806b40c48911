/*
 * Tests a card's face, a suit or a colour against an activation condition. The overloads build on
 * the one for suits, which decides the any-card, colour and suit conditions, while DoesMatchRank
 * decides the rank conditions by arithmetic on the enum numbers.
 */
#include "rules/cards/activation_condition.h"

#include "base/errors.h"

namespace rules {

using enum ActivationCondition;

bool IsMetBy(ActivationCondition condition, RankAndSuit rankAndSuit) {
  // The suit is asked first, so a value that is no condition throws before ranks are compared.
  return IsMetBy(condition, rankAndSuit.Suit) || DoesMatchRank(condition, rankAndSuit.Rank);
}

bool IsMetBy(ActivationCondition condition, CardSuit suit) {
  switch (condition) {
    case AnyCard:
      return true;
    case AnyRedCard:
      return IsRed(suit);
    case AnyBlackCard:
      return IsBlack(suit);
    case AnyHeart:
      return suit == CardSuit::Hearts;
    case AnyDiamond:
      return suit == CardSuit::Diamonds;
    case AnySpade:
      return suit == CardSuit::Spades;
    case AnyClub:
      return suit == CardSuit::Clubs;
    default:
      // Rank conditions answer false instead of throwing, which lets the overload above go on to
      // DoesMatchRank.
      if (condition >= RankA && condition <= RankK) return false;
      throw base::ArgumentOutOfRangeError("condition", "Not an activation condition: " + base::TextOf(condition));
  }
}

bool IsMetBy(ActivationCondition condition, SuitColor color) {
  const auto [first, second] = GetSuits(color);
  return IsMetBy(condition, first) || IsMetBy(condition, second);
}

bool DoesMatchRank(ActivationCondition condition, CardRank rank) {
  // Needs RankA to RankK to stay consecutive and in the order of CardRank: Rank10 is 16, so it
  // matches the rank numbered 9.
  return static_cast<int>(condition) == static_cast<int>(RankA) + static_cast<int>(rank);
}

std::vector<ActivationCondition> ActivationConditionSuitsOnly() {
  return {AnyHeart, AnyDiamond, AnySpade, AnyClub};
}

std::vector<ActivationCondition> ActivationConditionColorsOnly() {
  return {AnyRedCard, AnyBlackCard};
}

std::vector<ActivationCondition> ActivationConditionRanksOnly() {
  return {RankA, Rank2, Rank3, Rank4, Rank5, Rank6, Rank7, Rank8, Rank9, Rank10, RankJ, RankQ, RankK};
}

}  // namespace rules
