/*
 * Keeps the moves that can still be taken back and tells listeners whenever their number changes.
 * A push adds to the stack and to the history, while a pop shortens the stack alone, so undone
 * moves stay on record. Nothing is reversed here; the stack only hands the action out.
 */
#include "rules/simulator/undo_model.h"

#include "rules/actions/play_a_lollipop_simulator_action.h"
#include "rules/actions/play_a_wild_card_simulator_action.h"

namespace rules {

namespace {

bool IsOfClass(const SimulatorAction& action, const std::type_info& actionClass) {
  // Compares the dynamic type exactly, so an action derived from actionClass does not match.
  return typeid(action) == actionClass;
}

}  // namespace

void UndoModel::Push(const ActionPtr& action) {
  actions.push_back(action);
  TrackOnly(action);
  Announce();
}

ActionPtr UndoModel::Pop() {
  if (actions.empty()) throw base::InvalidOperationError("There is no move to undo");
  ++popCount;
  ActionPtr action = std::move(actions.back());
  actions.pop_back();
  // Sent after the removal, so listeners get the new count and the cost of undoing the move that
  // is now last.
  Announce();
  return action;
}

int UndoModel::CountOf(const std::type_info& actionClass) const {
  return static_cast<int>(
      std::ranges::count_if(actions, [&](const ActionPtr& action) { return IsOfClass(*action, actionClass); }));
}

bool UndoModel::LastActionFreeToUndo() const {
  // The test for empty must come first, since back() on an empty vector is undefined.
  return !actions.empty() && actions.back()->IsFreeToUndo();
}

bool UndoModel::LastActionIs(const std::type_info& actionClass) const {
  return !actions.empty() && IsOfClass(*actions.back(), actionClass);
}

bool UndoModel::LastActionIsPlayAWildcard() const {
  return LastActionIs(typeid(PlayAWildCardSimulatorAction));
}

bool UndoModel::LastActionIsPlayALollipop() const {
  return LastActionIs(typeid(PlayALollipopSimulatorAction));
}

void UndoModel::Announce() {
  eventBus.Publish(UndoCountChangedEvent{Count(), LastActionFreeToUndo()});
}

}  // namespace rules
