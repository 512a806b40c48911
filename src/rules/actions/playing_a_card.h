#pragma once

// Steps that the actions share which play a tableau card onto the discard pile.

#include "rules/cards/card_fwd.h"

namespace rules {

// Whether the player may clear it: it is uncovered, and fits or is forced.
bool MayBeCleared(DuvedodozSimulator& simulator, const CardPtr& card, bool isForced = false);
// Brings the held card back when the card fits only that.
void ReleaseHeldCardIfNeeded(DuvedodozSimulator& simulator, const CardPtr& card, bool blockWhileAnimating);
// Uses up a wildcard that lies on top of the discard pile. False when there is none.
bool ConsumeWildcardIfNeeded(DuvedodozSimulator& simulator, const CardPtr& card, bool drawCard);

}  // namespace rules
