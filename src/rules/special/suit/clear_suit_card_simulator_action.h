/*
 * Plays a suit card from the tableau onto the discard pile. The check comes before the held card
 * is released or a wildcard consumed, so a refused play changes nothing here. The move itself is
 * registered together with its reverse.
 */
#pragma once

#include "rules/actions/playing_a_card.h"
#include "rules/actions/simulator_action.h"
#include "rules/special/suit/suit_card.h"

namespace rules {

class ClearSuitCardSimulatorAction final : public TableauCardAction<SuitCard> {
 public:
  using TableauCardAction::TableauCardAction;

 private:
  bool Execute() override {
    if (!MayBeCleared(simulator, card)) return false;
    ReleaseHeldCardIfNeeded(simulator, card, false);
    ConsumeWildcardIfNeeded(simulator, card, false);
    simulator.ExecuteUndoable([this] { MoveCard(); }, [this] { MoveCardBack(); });
    return true;
  }

  void MoveCard() {
    // The slot index is needed by the events below and by MoveCardBack, which returns the card to
    // the same place.
    slotIndex = tableau.Remove(card);
    discardPile.Push(card);
    Publish(G_Com_Regular_Card_Cleared{});
    Publish(CardClearedEvent(card, slotIndex));
    Publish(SuitCardClearedEvent(card, slotIndex, simulator.QueryCardsOnTop()));
    Publish(CardActivatedEvent{card});
    Publish(CardMovedEvent{});
  }

  void MoveCardBack() {
    // The table is restored before the events, so QueryCardsOnTop sees the card in its slot again.
    // The four PublishUndo calls mirror the order in MoveCard.
    discardPile.Pop();
    tableau.Add(card, slotIndex);
    Publish(UndoRegularCardClearedEvent{});
    PublishUndo(CardMovedEvent{});
    PublishUndo(CardActivatedEvent{card});
    PublishUndo(SuitCardClearedEvent(card, slotIndex, simulator.QueryCardsOnTop()));
    PublishUndo(CardClearedEvent(card, slotIndex));
  }

  int slotIndex = -1;
};

}  // namespace rules
