/*
 * Runs one callback on execution, which then counts as done, and the other on undo. Both are kept
 * until then, so whatever they capture by reference has to live as long as the action.
 */
#pragma once

#include <functional>

#include "rules/actions/simulator_action.h"

namespace rules {

// An action made of two callbacks.
class GenericSimulatorAction final : public SimulatorAction {
 public:
  GenericSimulatorAction(DuvedodozSimulator& simulator, std::function<void()> doAction,
                         std::function<void()> undoAction)
      : SimulatorAction(simulator), doAction(std::move(doAction)), undoAction(std::move(undoAction)) {}

 private:
  bool Execute() override {
    doAction();
    return true;
  }
  void OnUndo() override { undoAction(); }

  std::function<void()> doAction;
  std::function<void()> undoAction;
};

}  // namespace rules
