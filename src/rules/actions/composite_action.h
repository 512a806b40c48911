#pragma once

#include "framework/guards.h"
#include "rules/actions/simulator_action.h"

namespace rules {

// Several actions in a row, as one. It goes on when one of them fails.
class CompositeAction final : public SimulatorAction {
 public:
  using SimulatorAction::SimulatorAction;

  CompositeAction& AddAction(ActionPtr action) {
    actions.push_back(framework::Guard::Against.Null(std::move(action), "action"));
    return *this;
  }

 private:
  bool Execute() override {
    for (const ActionPtr& action : actions) simulator.Execute(action);
    return true;
  }

  std::vector<ActionPtr> actions;
};

}  // namespace rules
