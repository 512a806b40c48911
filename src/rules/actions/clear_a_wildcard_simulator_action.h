/*
 * Takes an uncovered wildcard from the tableau to the discard pile, without asking whether it
 * fits. A wildcard that already lies on the pile is used up first. The move is a pair of
 * callbacks, so that it is undone before that step is.
 */
#pragma once

#include "rules/actions/playing_a_card.h"
#include "rules/actions/simulator_action.h"
#include "rules/cards/wildcard.h"

namespace rules {

// A wildcard that lies on the tableau goes onto any card.
class ClearAWildcardSimulatorAction final : public TableauCardAction<Wildcard> {
 public:
  using TableauCardAction::TableauCardAction;

 private:
  bool Execute() override {
    if (!tableau.IsOnTop(card)) {
      simulator.Logger().Warning("Trying to clear card that's not on top! " + card->ToString());
      return false;
    }
    // No card needs to be drawn if this empties the pile, because the move puts one there at once.
    ConsumeWildcardIfNeeded(simulator, card, false);
    simulator.ExecuteUndoable([this] { MoveCard(); }, [this] { MoveCardBack(); });
    simulator.PublishAndRegisterUndo(WildcardPlayedEvent{card});
    return true;
  }

  void MoveCard() {
    slotIndex = tableau.Remove(card);
    discardPile.Push(card);
    Publish(CardActivatedEvent{card});
    Publish(CardClearedEvent(card, slotIndex));
    Publish(CardMovedEvent{});
  }

  void MoveCardBack() {
    tableau.Add(discardPile.Pop(), slotIndex);
    PublishUndo(CardClearedEvent(card, slotIndex));
    PublishUndo(CardMovedEvent{});
  }

  int slotIndex = -1;
};

}  // namespace rules
