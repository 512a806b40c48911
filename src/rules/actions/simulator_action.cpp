#include "rules/actions/simulator_action.h"

namespace rules {

void SimulatorAction::Undo() {
  for (auto nested = additionalUndoActions.rbegin(); nested != additionalUndoActions.rend(); ++nested)
    (*nested)->Undo();
  if (wasExecuted) OnUndo();
}

void SimulatorAction::RegisterAdditionalUndo(ActionPtr action) {
  // Where there is one, there are usually a few.
  if (additionalUndoActions.empty()) additionalUndoActions.reserve(4);
  additionalUndoActions.push_back(std::move(action));
}

}  // namespace rules
