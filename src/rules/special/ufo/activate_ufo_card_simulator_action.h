#pragma once

#include "rules/actions/simulator_action.h"

namespace rules {

// A UFO hits three cards, preferring those that the player could not play now. A booster draws itself first.
class ActivateUfoCardSimulatorAction final : public SimulatorAction {
 public:
  ActivateUfoCardSimulatorAction(DuvedodozSimulator& simulator, CardPtr ufo, UfoTrigger trigger, bool isLastActivation)
      : SimulatorAction(simulator),
        activating{.UfoCard = std::move(ufo), .Trigger = trigger, .IsLastActivation = isLastActivation} {}

  std::string ToString() const override;

 private:
  bool Execute() override;
  Cards ChooseTargets() const;

  UfoActivatingEvent activating;
};

}  // namespace rules
