#pragma once

#include "rules/actions/hit_blocker_with_discard_simulator_action.h"
#include "rules/special/flying/flying_cards.h"

namespace rules {

// The player plays a flying card that still has health. Its module answers the hit with the flight.
class FlyingCardSimulatorAction final : public HitBlockerWithDiscardSimulatorAction {
 public:
  using HitBlockerWithDiscardSimulatorAction::HitBlockerWithDiscardSimulatorAction;

  std::string ToString() const override { return OpenEndedText(); }

 private:
  void AnnounceActivation() override { simulator.PublishAndRegisterUndo(CardActivatedEvent{card}); }
};

}  // namespace rules
