#pragma once

#include "framework/events/event_bus.h"
#include "rules/cards/card.h"

namespace rules {

class DiscardPile;

// Keeps one card aside for later.
class HoldSlot {
 public:
  HoldSlot(const Tableau& tableau, const DiscardPile& discardPile, framework::IEventBus& eventBus, bool enabled)
      : tableau(tableau), discardPile(discardPile), eventBus(eventBus), enabled(enabled) {}

  const CardPtr& CurrentlyHeldCard() const { return heldCard; }
  bool IsEmpty() const { return !heldCard; }
  bool IsEnabled() const { return enabled; }
  void SetEnabled(bool value) { enabled = value; }
  // Whether holding the discard pile's top card now would open a play.
  bool ShouldBePlayed() const;

  void Hold(CardPtr card);
  CardPtr UnHold(bool blockWhileAnimating);
  void DestroyHeldCard();
  void UndoDestroyHeldCard(CardPtr destroyedCard);

 private:
  const Tableau& tableau;
  const DiscardPile& discardPile;
  framework::IEventBus& eventBus;
  bool enabled;
  CardPtr heldCard;
};

}  // namespace rules
