#pragma once

#include <memory>
#include <typeinfo>
#include <vector>

#include "framework/events/event_bus.h"

namespace rules {

class SimulatorAction;
using ActionPtr = std::shared_ptr<SimulatorAction>;

// The moves that can be undone, and the history of all that were made.
class UndoModel {
 public:
  explicit UndoModel(framework::IEventBus& eventBus) : eventBus(eventBus) {}

  void Push(const ActionPtr& action);
  // The caller undoes it.
  ActionPtr Pop();
  // Adds to the history alone.
  void TrackOnly(const ActionPtr& action) { actionsIncludingUndone.push_back(action); }

  int Count() const { return static_cast<int>(actions.size()); }
  int CountOf(const std::type_info& actionClass) const;
  int TimesUsed() const { return popCount; }
  // The latest first.
  std::vector<ActionPtr> GetPlayedActions() const { return {actions.rbegin(), actions.rend()}; }
  const std::vector<ActionPtr>& ActionsIncludingUndone() const { return actionsIncludingUndone; }
  bool LastActionFreeToUndo() const;
  bool LastActionIsPlayAWildcard() const;
  bool LastActionIsPlayALollipop() const;

 private:
  bool LastActionIs(const std::type_info& actionClass) const;
  void Announce();

  framework::IEventBus& eventBus;
  std::vector<ActionPtr> actions;
  std::vector<ActionPtr> actionsIncludingUndone;
  int popCount = 0;
};

}  // namespace rules
