#pragma once

#include "rules/simulator/simulator_part.h"
#include "rules/special/moving_lock/moving_lock_group.h"

namespace rules {

// Makes the locks hop, once a turn.
class MovingLockModule final : public SimulatorModule {
 public:
  explicit MovingLockModule(DuvedodozSimulator& simulator);

  void Start() override;
  // Null for an unknown group, and before the start.
  MovingLockGroup* GetGroup(int groupId);
  // A lock that is left with a single card leaves the board.
  void TriggerGroupIfActive(MovingLockGroup& group);

 private:
  // A blast moves only the locks that have at most one card left.
  void TriggerGroups(bool onlyLastCards);
  MovingLockGroup* GroupOf(CardRef card);

  std::vector<MovingLockGroup> groups;
};

}  // namespace rules
