/*
 * Removes a card from the tableau for good, whether or not others cover it. The event struct also
 * holds what the undo needs: the card and the slot that it came from.
 */
#pragma once

#include "rules/actions/simulator_action.h"

namespace rules {

// A card leaves the tableau without going to the discard pile.
class DestroyCardFromTableauSimulatorAction final : public SimulatorAction {
 public:
  DestroyCardFromTableauSimulatorAction(DuvedodozSimulator& simulator, CardPtr card, DestroyCardReason reason)
      : SimulatorAction(simulator), destroyed{.Card = std::move(card), .Reason = reason} {}

  const CardPtr& CardToDestroy() const { return destroyed.Card; }
  std::string ToString() const override { return NameWith(destroyed.Card); }

 private:
  bool Execute() override {
    // A second action for a card that is already gone ends here and changes nothing.
    if (!tableau.Contains(destroyed.Card)) return false;
    // Must be read before Remove, which can uncover other cards.
    destroyed.CardsOnTopBeforeCardCleared = tableau.GetCardsOnTop();
    destroyed.SlotIndex = tableau.Remove(destroyed.Card);
    Publish(destroyed);
    Publish(UpdateCardShadesEvent{});
    return true;
  }

  void OnUndo() override {
    tableau.Add(destroyed.Card, destroyed.SlotIndex);
    PublishUndo(destroyed);
    Publish(UpdateCardShadesEvent{});
  }

  CardDestroyedEvent destroyed;
};

}  // namespace rules
