/*
 * Moves a card from the tableau to the discard pile. Execute first checks the card, then settles
 * the held card and a wildcard on the pile, and only then makes the move, as a pair of callbacks
 * that undo each other.
 */
#pragma once

#include "rules/actions/playing_a_card.h"
#include "rules/actions/simulator_action.h"

namespace rules {

// The ordinary move: an uncovered card goes onto the discard pile.
class ClearARegularCardSimulatorAction : public TableauCardAction<IRegularCard> {
 public:
  // With `forceClear` the card need not fit, and the held card stays.
  ClearARegularCardSimulatorAction(DuvedodozSimulator& simulator, const RegularCardPtr& card, bool forceClear)
      : TableauCardAction(simulator, card), forceClear(forceClear), cleared(card, -1, {}) {}

 protected:
  bool Execute() override {
    if (!MayBeCleared(simulator, card, forceClear)) return false;
    // Taken before the move, which changes what lies on top.
    cleared.CardsOnTopBeforeCardCleared = tableau.GetCardsOnTop();
    if (!forceClear) ReleaseHeldCardIfNeeded(simulator, card, false);
    // Comes second so that it sees the pile as it is after a held card was released.
    ConsumeWildcardIfNeeded(simulator, card, false);
    // Not left to OnUndo, which runs after all registered undos: the consumed wildcard would then
    // be back on the pile, and Pop would take that instead of the card.
    simulator.ExecuteUndoable([this] { MoveCard(); }, [this] { MoveCardBack(); });
    return true;
  }

 private:
  void MoveCard() {
    cleared.SlotIndex = tableau.Remove(card);
    discardPile.Push(card);
    Publish(G_Com_Regular_Card_Cleared{});
    Publish(CardClearedEvent(card, cleared.SlotIndex));
    Publish(cleared);
    Publish(CardMovedEvent{});
  }

  void MoveCardBack() {
    discardPile.Pop();
    tableau.Add(card, cleared.SlotIndex);
    PublishUndo(cleared);
    PublishUndo(CardClearedEvent(card, cleared.SlotIndex));
    Publish(UndoRegularCardClearedEvent{});
  }

  bool forceClear;
  RegularCardClearedEvent cleared;
};

}  // namespace rules
