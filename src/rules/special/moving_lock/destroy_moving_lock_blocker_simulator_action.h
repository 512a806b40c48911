/*
 * Destroys one card of a moving lock's group. If the lock stands elsewhere, just this card leaves
 * the group. If the lock stands on it, a blast is refused, and any other reason empties the group
 * and takes the lock away, though only this one card is destroyed.
 */
#pragma once

#include "rules/actions/destroy_card_from_tableau_simulator_action.h"
#include "rules/special/moving_lock/moving_lock_module.h"

namespace rules {

// A card of a moving lock's group is destroyed. Only the hammer gets at the one under the lock, which ends the group.
class DestroyMovingLockBlockerSimulatorAction final : public SimulatorAction {
 public:
  DestroyMovingLockBlockerSimulatorAction(DuvedodozSimulator& simulator,
                                          const std::shared_ptr<MovingLockBlockerCard>& card, DestroyCardReason reason)
      : SimulatorAction(simulator),
        card(card),
        reason(reason),
        group(*simulator.GetModuleOrThrow<MovingLockModule>().GetGroup(card->GroupId())) {}

  std::string ToString() const override {
    return fmt::format("{} (Card = {}, Reason = {})", Name(), TextOf(card), base::TextOf(reason));
  }

 private:
  bool Execute() override {
    // Stored before anything changes, because the answer turns false once the lock is moved, and
    // OnUndo needs it.
    wasUnderLock = card->IsBlockerActive();
    if (wasUnderLock && IsBlast(reason)) return false;
    leavers = wasUnderLock ? group.GetCardsInGroup() : Cards{card};
    for (const CardPtr& leaver : leavers) group.Remove(leaver);
    // Must come before the destruction: the module reacts to a destroyed card only while its group
    // still has a lock, so no hop follows here.
    if (wasUnderLock) MoveLock(simulator, group, nullptr);
    Run<DestroyCardFromTableauSimulatorAction>(card, reason);
    return true;
  }

  void OnUndo() override {
    for (const CardPtr& leaver : leavers) group.Add(leaver);
    if (wasUnderLock) MoveLock(simulator, group, card);
  }

  std::shared_ptr<MovingLockBlockerCard> card;
  DestroyCardReason reason;
  MovingLockGroup& group;
  bool wasUnderLock = false;
  Cards leavers;
};

}  // namespace rules
