/*
 * Turns the cards that a blast hits into actions, without running them. CreateBlastActions sorts
 * each target by SurvivesBlast: a card that stays gets a blocker hit, the others a removal that
 * depends on the card's type and the kind of blast. Regular cards go on to CreateDestroyAction,
 * which adds whatever has to leave together with them.
 */
#include "rules/actions/blast.h"

#include "rules/actions/composite_action.h"
#include "rules/actions/destroy_card_from_tableau_simulator_action.h"
#include "rules/actions/trigger_blocker_simulator_action.h"
#include "rules/special/all_cards.h"
#include "rules/special/moving_lock/destroy_moving_lock_blocker_simulator_action.h"
#include "rules/special/plus/clear_a_plus_card_simulator_action.h"
#include "rules/special/shy/dispel_blocker_simulator_action.h"

namespace rules {

namespace {

// While the blocker of such a card is active, CanBeHitByAnyBlast refuses the card outright.
// SurvivesBlast is false for it in either state, so a blast that does reach it removes it.
bool CanBeHeldFast(CardRef card) {
  return Is<LinkedBlockerCard>(card) || Is<MovingLockBlockerCard>(card);
}

ActivateCardReason ActivationBy(DestroyCardReason blast) {
  if (blast == DestroyCardReason::UFO) return ActivateCardReason::UFO;
  // Every reason other than UFO and colour bomb is reported as the soda cannon.
  return blast == DestroyCardReason::Colorbomb ? ActivateCardReason::Colorbomb : ActivateCardReason::SodaCannonCard;
}

ActionPtr CreateBlockerHit(DuvedodozSimulator& simulator, const CardPtr& card, BlockerHit hit) {
  if (const auto shy = Cast<ShyBlockerCard>(card))
    return simulator.Make<DispelBlockerSimulatorAction>(shy, std::move(hit));
  // `hit` is this call's own copy, so striking the card off its list leaves the list for the later
  // targets whole.
  std::erase(hit.otherCardsTriggered, card);
  return simulator.Make<TriggerBlockerSimulatorAction>(card, std::move(hit));
}

// Null for a squatter that a colour bomb hits.
ActionPtr CreateRemoval(DuvedodozSimulator& simulator, const CardPtr& card, DestroyCardReason reason) {
  // Has to come before the check for regular cards. If a colour bomb hits the linked cards A and
  // B, this gives two destroy actions; CreateDestroyAction would add the partner to each and give
  // four.
  if (reason == DestroyCardReason::Colorbomb) {
    if (Is<HoldSlotSquatterCard>(card)) return nullptr;
    // It hits both cards of a link by themselves.
    if (Is<LinkedBlockerCard>(card)) return simulator.Make<DestroyCardFromTableauSimulatorAction>(card, reason);
  }
  if (Is<IRegularCard>(card)) return CreateDestroyAction(simulator, card, reason);
  if (const auto plus = Cast<PlusCard>(card))
    return simulator.Make<ClearAPlusCardSimulatorAction>(plus, ActivationBy(reason));
  if (Is<CurrencyRewardCard>(card)) return simulator.CreateCardActivationAction(card);
  throw base::NotImplementedError(MissingActionText(card));
}

}  // namespace

bool CanBeHitByAnyBlast(CardRef card) {
  if (CanBeHeldFast(card)) return !HasActiveBlocker(card);
  return Is<IRegularCard>(card) || Is<CurrencyRewardCard>(card);
}

bool SurvivesBlast(CardRef card) {
  return !CanBeHeldFast(card) && HasActiveBlocker(card);
}

std::vector<ActionPtr> CreateBlastActions(DuvedodozSimulator& simulator, const CardPtr& source, const Cards& targets,
                                          DestroyCardReason reason) {
  // With targets A, B and C, the blocker of B is told that A and C were hit as well, a shy one
  // gets all three. A UFO passes on an empty list.
  const BlockerHit hit{source, reason == DestroyCardReason::UFO ? Cards{} : targets};
  std::vector<ActionPtr> actions;
  for (const CardPtr& card : targets) {
    ActionPtr action =
        SurvivesBlast(card) ? CreateBlockerHit(simulator, card, hit) : CreateRemoval(simulator, card, reason);
    // A null action is left out, so the result can be shorter than `targets`.
    if (action) actions.push_back(std::move(action));
  }
  return actions;
}

ActionPtr CreateDestroyAction(DuvedodozSimulator& simulator, const CardPtr& card, DestroyCardReason reason) {
  if (const auto pedestal = Cast<MovingLockBlockerCard>(card))
    return simulator.Make<DestroyMovingLockBlockerSimulatorAction>(pedestal, reason);
  ActionPtr destroy = simulator.Make<DestroyCardFromTableauSimulatorAction>(card, reason);
  const auto* linked = As<LinkedBlockerCard>(card);
  const CardPtr partner = linked ? linked->GetConnectedCard(false) : nullptr;
  if (!partner) return destroy;
  const auto both = simulator.Make<CompositeAction>();
  // The card itself goes first, then its partner.
  both->AddAction(std::move(destroy)).AddAction(simulator.Make<DestroyCardFromTableauSimulatorAction>(partner, reason));
  return both;
}

std::string MissingActionText(CardRef card) {
  if (!card) return "Action missing for type: ";
  // Bound to a reference so that typeid names the object's real class and not ICard.
  const ICard& object = *card;
  return "Action missing for type: " + base::NameOf(typeid(object));
}

}  // namespace rules
