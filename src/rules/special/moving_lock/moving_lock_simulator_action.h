#pragma once

#include "rules/actions/simulator_action.h"
#include "rules/special/moving_lock/moving_lock_group.h"

namespace rules {

// One hop. A lock that has nowhere to go stays, or leaves the board if no other card of its group is left.
class MovingLockSimulatorAction final : public TableauCardAction<ICard> {
 public:
  MovingLockSimulatorAction(DuvedodozSimulator& simulator, MovingLockGroup& group)
      : TableauCardAction(simulator, group.CurrentlyStandingOn()), group(group) {}

  std::string ToString() const override { return fmt::format("{} (cardToJumpTo = {}", Name(), TextOf(target)); }

 private:
  bool Execute() override {
    target = group.GetNextRandomTarget();
    hasHopped = target || group.NumCardsInGroup() <= 1;
    if (hasHopped) MoveLock(simulator, group, target);
    return true;
  }

  void OnUndo() override {
    if (target) group.UndoRandomTarget();
    if (hasHopped) MoveLock(simulator, group, card);
  }

  MovingLockGroup& group;
  CardPtr target;
  bool hasHopped = false;
};

}  // namespace rules
