#pragma once

#include "rules/simulator/simulator_part.h"
#include "rules/special/hold_slot_gate/hold_slot_gate_card.h"

namespace rules {

// Keeps the gates in step with the hold slot and the tableau.
class HoldSlotGateModule final : public SimulatorModule {
 public:
  explicit HoldSlotGateModule(DuvedodozSimulator& simulator);

  void Start() override;

 private:
  // With `force`, a gate whose state stays is announced too.
  void UpdateGates(bool force = false);
  void UpdateGate(const std::shared_ptr<HoldSlotGateCard>& gate, bool force);

  std::vector<std::shared_ptr<HoldSlotGateCard>> gates;
  // The last card for which the held card was brought back.
  CardPtr unholdToClearCard;
};

}  // namespace rules
