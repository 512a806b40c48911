/*
 * Keeps a wildcard on offer while the level allows it. Card and blocker events lead to OfferIfDue,
 * which creates the next wildcard; undoing that offer takes it out again and restores the previous
 * one. An offer has to fall within a running action, since PublishAndRegisterUndo fails otherwise.
 */
#include "rules/modules/wildcard_slot.h"

namespace rules {

WildcardSlot::WildcardSlot(DuvedodozSimulator& simulator) : SimulatorModule(simulator) {
  On<CardMovedEvent>([this] { OfferIfDue(); });
  On<BlockerTriggeredEvent>([this] { OfferIfDue(); });
  On<BlockerDispelledEvent>([this] { OfferIfDue(); });
  OnUndo<WildcardReadyToBePlayedEvent>([this](const WildcardReadyToBePlayedEvent& offer) {
    Pop();
    current = offer.PrevWildcard;
  });
}

bool WildcardSlot::IsCurrentWildcardOnTheTable() const {
  return AreSameCard(current, discardPile.TopCard()) || AreSameCard(current, holdSlot.CurrentlyHeldCard());
}

void WildcardSlot::Push(CardPtr wildcard) {
  wildcards.push_back(std::move(wildcard));
  isWildcardInPlay = false;
}

CardPtr WildcardSlot::Pop() {
  if (wildcards.empty()) throw base::InvalidOperationError("No wildcard is offered");
  isWildcardInPlay = true;
  CardPtr wildcard = std::move(wildcards.back());
  wildcards.pop_back();
  return wildcard;
}

void WildcardSlot::OfferIfDue() {
  if (!wildcards.empty() || !simulator.LevelData().IsWildcardAllowed() || IsCurrentWildcardOnTheTable()) return;
  // The previous wildcard travels in the event, because the undo handler sets current back from
  // it.
  const CardPtr previous = std::exchange(current, simulator.CardGenerator().CreateWildcard(true));
  Push(current);
  simulator.PublishAndRegisterUndo(WildcardReadyToBePlayedEvent{current, previous});
}

}  // namespace rules
