/*
 * Plays a lollipop from the discard pile against one target. CreateHit turns the target into the
 * fitting action, and Execute then spends the item, announces the use, runs the hit and finally
 * consumes the lollipop. The hit and the consumption are actions of their own, so OnUndo deals
 * with the item alone.
 */
#include "rules/actions/use_a_lollipop_simulator_action.h"

#include "rules/actions/blast.h"
#include "rules/actions/consume_discard_pile_top_card_simulator_action.h"
#include "rules/actions/destroy_card_from_hold_slot_simulator_action.h"
#include "rules/special/hold_slot_squatter/hold_slot_squatter_actions.h"
#include "rules/special/lock_and_key/destroy_lock_and_key_simulator_action.h"
#include "rules/special/soda_cannon/activate_soda_cannon_simulator_action.h"
#include "rules/special/suit/suit_card.h"

namespace rules {

UseALollipopSimulatorAction::UseALollipopSimulatorAction(DuvedodozSimulator& simulator,
                                                         std::shared_ptr<LollipopCard> lollipopCard,
                                                         CardPtr cardToDestroy, bool isTargetInHoldSlot)
    : SimulatorAction(simulator),
      lollipopCard(std::move(lollipopCard)),
      target(std::move(cardToDestroy)),
      isTargetInHoldSlot(isTargetInHoldSlot) {}

std::string UseALollipopSimulatorAction::ToString() const {
  return fmt::format("{} (CardToDestroy = {}", Name(), TextOf(target));
}

bool UseALollipopSimulatorAction::Execute() {
  // Checked before anything is spent or published.
  if (!Is<LollipopCard>(discardPile.TopCard())) return false;
  // Made first, so that a target which cannot be hit costs nothing.
  const ActionPtr hit = CreateHit();
  if (lollipopCard->UserInventoryCard()) lollipops.Spend();
  simulator.PublishAndRegisterUndo(LollipopCardUsedEvent{target, lollipopCard, isTargetInHoldSlot});
  simulator.Execute(hit);
  // Takes whatever card is on top, so the hit must leave the lollipop there.
  Run<ConsumeDiscardPileTopCardSimulatorAction>(true);
  return true;
}

void UseALollipopSimulatorAction::OnUndo() {
  // Mirrors the condition in Execute, so a lollipop that did not come from the inventory is
  // neither charged nor refunded.
  if (lollipopCard->UserInventoryCard()) lollipops.Refund();
}

ActionPtr UseALollipopSimulatorAction::CreateHit() const {
  // No target together with the hold slot flag means the squatter in the slot.
  if (!target && isTargetInHoldSlot) return simulator.Make<DestroyHoldSlotSquatterInHoldSlotSimulatorAction>();
  // Must precede the general cases: a soda cannon is also an IBlockerCard, and would otherwise be
  // destroyed instead of activated.
  if (const auto cannon = Cast<SodaCannonCard>(target))
    return simulator.Make<ActivateSodaCannonSimulatorAction>(cannon);
  if (Is<KeyCard>(target) || Is<LockCard>(target)) {
    // Cast yields null for the class that does not match, so a key arrives as (key, null) and a
    // lock as (null, lock).
    return simulator.Make<DestroyLockAndKeySimulatorAction>(Cast<KeyCard>(target), Cast<LockCard>(target));
  }
  // Is returns false for null, so a missing target outside the hold slot also ends in the throw.
  if (!Is<IRegularCard>(target) && !Is<IBlockerCard>(target) && !Is<SuitCard>(target) &&
      !Is<HoldSlotSquatterCard>(target)) {
    throw base::InvalidOperationError(MissingActionText(target));
  }
  if (isTargetInHoldSlot) return simulator.Make<DestroyCardFromHoldSlotSimulatorAction>(target);
  return CreateDestroyAction(simulator, target, DestroyCardReason::LollipopCard);
}

}  // namespace rules
