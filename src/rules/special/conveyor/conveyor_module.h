#pragma once

#include "rules/actions/trigger_blocker_simulator_action.h"
#include "rules/modules/ticking_module.h"
#include "rules/special/conveyor/conveyor_blocker_card.h"

namespace rules {

// Unlike the other cards that tick, a conveyor moves in the very turn that uncovers it.
class ConveyorModule final : public TickingModule<ConveyorBlockerCard> {
 public:
  explicit ConveyorModule(DuvedodozSimulator& simulator) : TickingModule(simulator) {}

 private:
  void DoTick() override {
    for (const auto& conveyor : tickerCards) {
      if (tableau.IsOnTop(conveyor)) Run<TriggerBlockerSimulatorAction>(conveyor);
    }
  }
};

}  // namespace rules
