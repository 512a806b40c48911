#pragma once

#include "rules/actions/simulator_action.h"
#include "rules/special/soda_cannon/soda_cannon_card.h"

namespace rules {

// A cannon hits the uncovered cards in its way, the nearest first, and then leaves the tableau.
class ActivateSodaCannonSimulatorAction final : public SimulatorAction {
 public:
  ActivateSodaCannonSimulatorAction(DuvedodozSimulator& simulator, std::shared_ptr<SodaCannonCard> cannon)
      : SimulatorAction(simulator), cannon(std::move(cannon)) {}

  std::string ToString() const override;

 private:
  bool Execute() override;
  void OnUndo() override;
  Cards ChooseTargets() const;

  std::shared_ptr<SodaCannonCard> cannon;
  Cards targets;
  SodaCannonActivatingEvent activating;
};

}  // namespace rules
