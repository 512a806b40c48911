/*
 * Adapts the shared blocker hit to liquorice, supplying only its log text and the event that
 * announces it.
 */
#pragma once

#include "rules/actions/hit_blocker_with_discard_simulator_action.h"
#include "rules/special/liquorice/liquorice_blocker_card.h"

namespace rules {

// The player peels one layer of liquorice off.
class UnlockLiquoriceCardSimulatorAction final : public HitBlockerWithDiscardSimulatorAction {
 public:
  using HitBlockerWithDiscardSimulatorAction::HitBlockerWithDiscardSimulatorAction;

  std::string ToString() const override {
    return fmt::format("{}, {} = {})", OpenEndedText(), consumedTopCard ? "ConsumedCard" : "DiscardTopCard",
                       TextOf(discardTopCard));
  }

 private:
  // The linked and squatter modules ignore this event for a liquorice card, whose type is not
  // among those they react to.
  void AnnounceActivation() override { Publish(CardActivatedEvent{card}); }
};

}  // namespace rules
