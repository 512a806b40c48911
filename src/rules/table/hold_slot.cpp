/*
 * Manages a single card set aside from play, with a null pointer for the empty slot. Hold, UnHold
 * and DestroyHeldCard throw when the slot is in the wrong state. Otherwise they change heldCard
 * first and publish afterwards, so a listener that asks the slot sees the new state.
 */
#include "rules/table/hold_slot.h"

#include "base/errors.h"
#include "rules/cards/clearing_rule.h"
#include "rules/events/booster_events.h"
#include "rules/events/undo.h"
#include "rules/special/hold_slot_gate/hold_slot_gate_card.h"
#include "rules/special/linked/linked_blocker_card.h"
#include "rules/table/discard_pile.h"
#include "rules/table/tableau.h"

namespace rules {

// Compares the top card with the second, which would be exposed if the top were held. Two cards
// are therefore the minimum.
bool HoldSlot::ShouldBePlayed() const {
  if (!enabled || discardPile.Count() < 2 || heldCard) return false;
  const CardPtr top = discardPile.TopCard();
  const CardPtr second = discardPile.SecondCard();
  // Under a gate, a fit with either card is enough, and it settles the answer before the uncovered
  // cards are searched.
  for (const CardPtr& card : GetClearableCardsUnderHoldSlotGates(tableau, top)) {
    if (Fits(card, top) || Fits(card, second)) return true;
  }
  const auto playsOnTop = [&](const CardPtr& card) {
    return card->CanBeActivated(tableau, *this, top) && !IsBlockedLinkedCard(card);
  };
  const auto playsOnSecond = [&](const CardPtr& card) { return Fits(card, second) && !IsBlockedLinkedCard(card); };
  // An uncovered card that plays on the present top makes holding needless, even if another fits
  // the second.
  return tableau.FindOnTop(playsOnSecond) && !tableau.FindOnTop(playsOnTop);
}

void HoldSlot::Hold(CardPtr card) {
  if (heldCard) throw base::InvalidOperationError("A card is already held. Cannot hold 2 cards");
  heldCard = std::move(card);
  eventBus.Publish(CardHeldEvent{heldCard});
}

CardPtr HoldSlot::UnHold(bool blockWhileAnimating) {
  if (!heldCard) throw base::InvalidOperationError("There's nothing to un-hold");
  CardPtr card = std::exchange(heldCard, nullptr);
  eventBus.Publish(CardUnHeldEvent{card, blockWhileAnimating});
  return card;
}

void HoldSlot::DestroyHeldCard() {
  if (!heldCard) throw base::InvalidOperationError("There's nothing held to destroy");
  eventBus.Publish(CardHeldDestroyedEvent{std::exchange(heldCard, nullptr)});
}

void HoldSlot::UndoDestroyHeldCard(CardPtr destroyedCard) {
  heldCard = std::move(destroyedCard);
  eventBus.Publish(UndoEvent::From(CardHeldDestroyedEvent{heldCard}));
}

}  // namespace rules
