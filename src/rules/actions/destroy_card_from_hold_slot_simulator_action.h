/*
 * Destroys the card in the hold slot if it is still the one that the action was made for, and
 * otherwise changes nothing. The action keeps the card, because the undo must hand it back to the
 * slot.
 */
#pragma once

#include "rules/actions/simulator_action.h"

namespace rules {

class DestroyCardFromHoldSlotSimulatorAction final : public SimulatorAction {
 public:
  DestroyCardFromHoldSlotSimulatorAction(DuvedodozSimulator& simulator, CardPtr card)
      : SimulatorAction(simulator), card(std::move(card)) {}

  std::string ToString() const override { return NameWith(card); }

 private:
  bool Execute() override {
    if (!AreSameCard(holdSlot.CurrentlyHeldCard(), card)) return false;
    holdSlot.DestroyHeldCard();
    return true;
  }

  void OnUndo() override { holdSlot.UndoDestroyHeldCard(card); }

  CardPtr card;
};

}  // namespace rules
