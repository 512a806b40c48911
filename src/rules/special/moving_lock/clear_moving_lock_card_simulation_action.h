#pragma once

#include "rules/actions/clear_a_regular_card_simulator_action.h"
#include "rules/special/moving_lock/moving_lock_module.h"

namespace rules {

// A card of a moving lock's group is cleared, and leaves the group.
class ClearMovingLockCardSimulationAction final : public TableauCardAction<MovingLockBlockerCard> {
 public:
  using TableauCardAction::TableauCardAction;

 private:
  bool Execute() override {
    if (!Run<ClearARegularCardSimulatorAction>(card, false)) return false;
    Group().Remove(card);
    module.TriggerGroupIfActive(Group());
    return true;
  }

  void OnUndo() override { Group().Add(card); }

  MovingLockGroup& Group() const { return *module.GetGroup(card->GroupId()); }

  MovingLockModule& module = simulator.GetModuleOrThrow<MovingLockModule>();
};

}  // namespace rules
