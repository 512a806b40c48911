#pragma once

#include <map>
#include <string>
#include <string_view>
#include <typeindex>

#include "rules/cards/card.h"

namespace board {

// A card's hash names its face: a suit or a type's offset times 256, plus a rank, a colour or an amount.
struct CardUtils {
  static constexpr int hashStep = 256;

  static int GetCardHash(const rules::ICard& card);
  static int GetCardHash(rules::CardSuit suit, rules::CardRank rank);
  // Of a strict-colour card.
  static int GetCardHash(rules::CardType type, rules::SuitColor color, rules::CardRank rank);
  static int GetCardHash(rules::CardType type, int amount = 0);
  // An ArgumentOutOfRangeError for the types that show a rank and a suit.
  static int GetCardTypeOffset(rules::CardType type);

  static const std::map<int, std::string>& CardNames();
  // "Queen of Hearts", or "Unknown".
  static std::string GetCardName(int cardHash);
  static std::string WithUnicodeSuitSymbol(std::string_view cardLabel);
};

struct CardComparer {
  // By the number of each card's exact class; classes without one come last, and equals keep their order.
  static rules::Cards OrderBy(rules::Cards cards, const std::map<std::type_index, int>& cardTypes);
};

}  // namespace board
