/*
 * Keeps a lollipop on offer while the level allows it: card moves and used lollipops trigger a
 * check that fills an empty slot, and undoing the offer pops it again.
 */
#pragma once

#include "rules/simulator/simulator_part.h"

namespace rules {

// Offers the player a lollipop hammer, one at a time.
class LollipopSlot final : public SimulatorModule {
 public:
  explicit LollipopSlot(DuvedodozSimulator& simulator) : SimulatorModule(simulator) {
    On<CardMovedEvent>([this] { OfferIfDue(); });
    // The used lollipop must have been popped before this event, or the check finds the slot
    // occupied and offers no new one.
    On<LollipopCardUsedEvent>([this] { OfferIfDue(); });
    OnUndo<LollipopReadyToBePlayedEvent>([this] { Pop(); });
  }

  int Count() const { return static_cast<int>(lollipops.size()); }
  // Null when there is none.
  CardPtr OfferedLollipop() const { return lollipops.empty() ? nullptr : lollipops.back(); }

  void Push(CardPtr lollipop) { lollipops.push_back(std::move(lollipop)); }
  CardPtr Pop() {
    // Popping an empty slot throws, so callers need to check Count or OfferedLollipop first.
    CardPtr lollipop = OfferedLollipop();
    if (!lollipop) throw base::InvalidOperationError("No lollipop is offered");
    lollipops.pop_back();
    return lollipop;
  }

 private:
  void OfferIfDue() {
    if (!lollipops.empty() || !simulator.LevelData().IsLollipopAllowed()) return;
    Push(simulator.CardGenerator().CreateLollipopCard(true));
    simulator.PublishAndRegisterUndo(LollipopReadyToBePlayedEvent{OfferedLollipop()});
  }

  Cards lollipops;
};

}  // namespace rules
