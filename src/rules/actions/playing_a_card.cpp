/*
 * Holds the check and the two preparations for playing a tableau card. Both preparations run their
 * change as an action of its own through the simulator, so each brings its own undo. Each does
 * nothing if its case does not apply.
 */
#include "rules/actions/playing_a_card.h"

#include "rules/actions/consume_discard_pile_top_card_simulator_action.h"
#include "rules/actions/un_hold_simulator_action.h"
#include "rules/cards/clearing_rule.h"

namespace rules {

bool MayBeCleared(DuvedodozSimulator& simulator, const CardPtr& card, bool isForced) {
  // Force does not help here: a covered card is refused in any case.
  if (!simulator.Tableau().IsOnTop(card)) {
    simulator.Logger().Info("Asked to clear a card that is not on top");
    return false;
  }
  if (isForced || simulator.CanBeActivated(card)) return true;
  simulator.Logger().Warning("Asked to clear a card that cannot go on top of DiscardPile");
  return false;
}

void ReleaseHeldCardIfNeeded(DuvedodozSimulator& simulator, const CardPtr& card, bool blockWhileAnimating) {
  const CardPtr& held = simulator.HoldSlot().CurrentlyHeldCard();
  // The held card stays if there is none, if the card already fits the pile, or if it does not fit
  // the held card either.
  if (!held || CanBeClearedOnto(card, simulator.DiscardPile().TopCard()) || !CanBeClearedOnto(card, held)) return;
  simulator.EventBus().Publish(CardUnheldToClearEvent(card));
  simulator.Execute(simulator.Make<UnHoldSimulatorAction>(blockWhileAnimating));
}

bool ConsumeWildcardIfNeeded(DuvedodozSimulator& simulator, const CardPtr& card, bool drawCard) {
  const CardPtr top = simulator.DiscardPile().TopCard();
  if (!IsConsumedWhenClearedUpon(top)) return false;
  // Announced while the wildcard still lies on the pile.
  simulator.EventBus().Publish(TriggerSwedishFishEvent{top, card});
  simulator.Execute(simulator.Make<ConsumeDiscardPileTopCardSimulatorAction>(drawCard));
  return true;
}

}  // namespace rules
