#include "rules/actions/simulator_action.h"

namespace rules {

void SimulatorAction::Undo() {
  for (auto undo = additionalUndos.rbegin(); undo != additionalUndos.rend(); ++undo) (*undo)();
  if (wasExecuted) OnUndo();
}

void SimulatorAction::RegisterAdditionalUndo(std::function<void()> undo) {
  // Where there is one, there are usually a few.
  if (additionalUndos.empty()) additionalUndos.reserve(4);
  additionalUndos.push_back(std::move(undo));
}

}  // namespace rules
