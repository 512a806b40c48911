/*
 * Classifies a streak by the colours of its cards: one shared colour, strict alternation, or
 * neither. GetStreakType tries them in that order.
 */
#pragma once

#include <optional>

#include "rules/cards/clearing_rule.h"
#include "rules/level/streak_settings.h"

namespace rules {

// The colour that all the cards have, if they have one.
inline std::optional<SuitColor> CommonColor(const Cards& cards) {
  // If the first card has no colour, the result is empty whatever follows.
  const auto color = cards.empty() ? std::nullopt : ColorOf(cards.front());
  for (const CardPtr& card : cards) {
    if (ColorOf(card) != color) return std::nullopt;
  }
  return color;
}

inline bool AreColorsAlternating(const Cards& cards) {
  std::optional<SuitColor> previous;
  for (const CardPtr& card : cards) {
    const auto color = ColorOf(card);
    // A card without a colour breaks the pattern. The first card passes, since a colour never
    // equals an empty optional.
    if (!color || color == previous) return false;
    previous = color;
  }
  return true;
}

// Wildcards don't count.
inline StreakType GetStreakType(Cards cards) {
  // Works on its own copy, so the caller's streak keeps its wildcards. Red, wildcard, black
  // becomes red, black and counts as Pattern.
  std::erase_if(cards, [](const CardPtr& card) { return card->Type() == CardType::WildCard; });
  if (cards.size() < 2) return StreakType::Simple;
  if (const auto color = CommonColor(cards))
    return color == SuitColor::Red ? StreakType::RedSuit : StreakType::BlackSuit;
  return AreColorsAlternating(cards) ? StreakType::Pattern : StreakType::Simple;
}

}  // namespace rules
