/*
 * Decides when a shy card can be played and switches its dispelled state. While it hides, only a
 * wildcard as the last discarded card lets it be played; otherwise the rules of a regular card
 * apply.
 */
#include "rules/special/shy/shy_blocker_card.h"

#include "rules/cards/wildcard.h"
#include "rules/special/shy/shy_module.h"

namespace rules {

// Whether the card was hiding is left untouched, so an undo finds it as it was.
void ShyBlockerCard::Dispel() {
  isTicking = false;
  isDispelled = true;
}

void ShyBlockerCard::UndoDispel() {
  isDispelled = false;
  isTicking = true;
}

bool ShyBlockerCard::CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard) const {
  return IsBlockerActive() ? Is<Wildcard>(lastDiscardedCard)
                           : RegularCard::CanBeActivated(tableau, holdSlot, lastDiscardedCard);
}

void ShyBlockerCard::Init(DuvedodozSimulator& simulator) {
  simulator.GetOrAddModule<ShyModule>();
}

std::string ShyBlockerCard::ToString() const {
  return fmt::format("ShyBlockerCard({}; Rank: {}, Suit: {})", Id().ToString(), base::TextOf(Rank()),
                     base::TextOf(Suit()));
}

}  // namespace rules
