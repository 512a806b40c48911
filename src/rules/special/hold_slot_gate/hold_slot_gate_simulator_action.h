/*
 * Sets a gate to a new state and announces it, remembering the old state so that undo can restore
 * and announce that one.
 */
#pragma once

#include "rules/actions/simulator_action.h"
#include "rules/special/hold_slot_gate/hold_slot_gate_card.h"

namespace rules {

class HoldSlotGateSimulatorAction final : public SimulatorAction {
 public:
  // The old state is read through this->gate, because the parameter of the same name has been
  // moved from by then.
  HoldSlotGateSimulatorAction(DuvedodozSimulator& simulator, std::shared_ptr<HoldSlotGateCard> gate,
                              HoldSlotGateState newState)
      : SimulatorAction(simulator), gate(std::move(gate)), prevState(this->gate->State()), newState(newState) {}

  std::string ToString() const override { return Name() + " (Card = "; }

 private:
  bool Execute() override {
    gate->SetCardState(newState);
    Publish(HoldSlotGateStateEvent{gate, newState});
    Publish(UpdateCardShadesEvent{});
    return true;
  }

  void OnUndo() override {
    gate->SetCardState(prevState);
    PublishUndo(HoldSlotGateStateEvent{gate, prevState});
    Publish(UpdateCardShadesEvent{});
  }

  // Must stay declared before prevState, whose initialiser reads this member.
  std::shared_ptr<HoldSlotGateCard> gate;
  HoldSlotGateState prevState;
  HoldSlotGateState newState;
};

}  // namespace rules
