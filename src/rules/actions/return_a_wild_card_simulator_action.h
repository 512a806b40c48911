/*
 * Does the reverse of playing the offered wildcard: execution publishes that play as undone, and
 * undo publishes it as made again. Execute takes whatever lies on top of the discard pile, so it
 * may only be started while the offered wildcard is there.
 */
#pragma once

#include "rules/actions/simulator_action.h"
#include "rules/modules/wildcard_slot.h"

namespace rules {

// The offered wildcard goes from the discard pile back to its slot, unused.
class ReturnAWildCardSimulatorAction final : public SimulatorAction {
 public:
  ReturnAWildCardSimulatorAction(DuvedodozSimulator& simulator, WildcardSlot& slot)
      : SimulatorAction(simulator), slot(slot) {}

  bool IsFreeToUndo() const override { return true; }

 private:
  bool Execute() override {
    const CardPtr wildcard = discardPile.Pop();
    slot.Push(wildcard);
    PublishUndo(WildcardPlayedEvent{.Wildcard = wildcard, .FromWildcardSpot = true});
    return true;
  }

  void OnUndo() override {
    discardPile.Push(slot.Pop());
    Publish(WildcardPlayedEvent{.Wildcard = discardPile.TopCard(), .FromWildcardSpot = true});
  }

  WildcardSlot& slot;
};

}  // namespace rules
