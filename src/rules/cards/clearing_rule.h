#pragma once

#include <optional>

#include "rules/cards/card.h"

namespace rules {

// The rule of the game: whether a card may be played onto another, which may be none.
// Fails for a card that is never played from the tableau, such as a UFO or a lollipop.
bool CanBeClearedOnto(CardRef cardToClear, CardRef lastDiscardedCard);
// The same, but false for those cards.
bool Fits(CardRef cardToClear, CardRef lastDiscardedCard);
// Uncovered, and fitting the discarded card or the held one.
bool IsOnTopAndFits(const ICard& card, const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard);

bool AreCardsDifferentBy1Rank(const IRegularCard& cardA, const IRegularCard& cardB);
// Regular cards and suit cards have one.
std::optional<SuitColor> ColorOf(CardRef card);
bool AreCardsSameColor(CardRef cardA, CardRef cardB);

// Such a card is shown raised when it can be activated, and does not count among the clearable cards.
bool ShouldFloatWhenClearable(CardRef card);
bool IsConsumedWhenClearedUpon(CardRef card);

}  // namespace rules
