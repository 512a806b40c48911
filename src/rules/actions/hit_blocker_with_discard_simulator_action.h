#pragma once

#include "rules/actions/playing_a_card.h"
#include "rules/actions/smash_with_discard_pile_top_card_simulator_action.h"
#include "rules/actions/trigger_blocker_simulator_action.h"
#include "rules/special/sticky_hand/sticky_hand_card.h"

namespace rules {

// A blocker that is played like a regular card, but stays on the tableau and uses up the card that it fits.
class HitBlockerWithDiscardSimulatorAction : public TableauCardAction<IRegularCard> {
 public:
  using TableauCardAction::TableauCardAction;

 protected:
  virtual void AnnounceActivation() = 0;

  CardPtr discardTopCard;
  bool consumedTopCard = false;

 private:
  bool Execute() final {
    if (!simulator.CanBeActivated(card)) return false;
    ReleaseHeldCardIfNeeded(simulator, card, true);
    UseUpTopCard();
    Run<TriggerBlockerSimulatorAction>(card);
    simulator.DrawCardIfEmpty(DrawCardReason::Consumed);
    AnnounceActivation();
    Publish(CardMovedEvent{});
    return true;
  }

  // A sticky hand that is just taking this card along stays.
  void UseUpTopCard() {
    discardTopCard = discardPile.TopCard();
    const auto* stickyHand = As<StickyHandCard>(discardTopCard);
    consumedTopCard = !stickyHand || stickyHand->IsUsed();
    if (consumedTopCard && !ConsumeWildcardIfNeeded(simulator, card, true))
      Run<SmashWithDiscardPileTopCardSimulatorAction>(card);
  }
};

}  // namespace rules
