/*
 * Pushes the held card onto the discard pile and empties the hold slot; undo pops the pile and
 * holds that card again.
 */
#pragma once

#include "rules/actions/simulator_action.h"

namespace rules {

// The held card returns to the discard pile.
class UnHoldSimulatorAction final : public SimulatorAction {
 public:
  UnHoldSimulatorAction(DuvedodozSimulator& simulator, bool blockWhileAnimating)
      : SimulatorAction(simulator), blockWhileAnimating(blockWhileAnimating) {}

  bool IsFreeToUndo() const override { return true; }
  std::string ToString() const override { return NameWith(card); }

 private:
  bool Execute() override {
    card = holdSlot.CurrentlyHeldCard();
    // An empty slot fails the action before the pile or the slot has changed.
    if (!card) return false;
    discardPile.Push(card);
    holdSlot.UnHold(blockWhileAnimating);
    return true;
  }

  void OnUndo() override { holdSlot.Hold(discardPile.Pop()); }

  bool blockWhileAnimating;
  CardPtr card;
};

}  // namespace rules
