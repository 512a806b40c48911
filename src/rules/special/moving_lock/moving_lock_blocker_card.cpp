/*
 * Answers whether a card is under its group's lock by asking the module, so the card keeps no lock
 * state itself. Both answers are false before Init, or when the module or the group does not
 * exist.
 */
#include "rules/special/moving_lock/moving_lock_blocker_card.h"

#include "rules/special/moving_lock/moving_lock_module.h"

namespace rules {

bool MovingLockBlockerCard::IsPedestalActive() const {
  const auto locks = module.lock();
  const MovingLockGroup* group = locks ? locks->GetGroup(groupId) : nullptr;
  return group && group->IsPedestal(*this);
}

bool MovingLockBlockerCard::IsBlockerActive() const {
  const auto locks = module.lock();
  const MovingLockGroup* group = locks ? locks->GetGroup(groupId) : nullptr;
  return group && AreSameCard(group->CurrentlyStandingOn(), *this);
}

void MovingLockBlockerCard::Init(DuvedodozSimulator& simulator) {
  // Held weakly, so a card does not keep the module alive.
  module = simulator.GetOrAddModule<MovingLockModule>();
}

}  // namespace rules
