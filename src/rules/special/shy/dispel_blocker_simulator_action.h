/*
 * Ends the hiding of a shy card, after using up a wildcard if the hit asks for that. The change is
 * handed to the simulator together with its reverse, which is why this action has no OnUndo of its
 * own.
 */
#pragma once

#include "rules/actions/trigger_blocker_simulator_action.h"
#include "rules/special/shy/shy_blocker_card.h"

namespace rules {

// A shy card stops hiding.
class DispelBlockerSimulatorAction final : public TableauCardAction<ShyBlockerCard> {
 public:
  DispelBlockerSimulatorAction(DuvedodozSimulator& simulator, std::shared_ptr<ShyBlockerCard> card, BlockerHit hit)
      : TableauCardAction(simulator, std::move(card)), hit(std::move(hit)) {}

  std::string ToString() const override { return OpenEndedText() + ", TriggerCard = " + TextOf(hit.triggerCard); }

 private:
  bool Execute() override {
    if (hit.consumesTriggerCard) ConsumeWildcardIfNeeded(simulator, card, false);
    simulator.ExecuteUndoable([this] { Dispel(); }, [this] { UndoDispel(); });
    return true;
  }

  void Dispel() {
    // The card changes before the event goes out, so listeners already find it dispelled.
    card->Dispel();
    Publish(BlockerDispelledEvent{card, hit.triggerCard});
  }

  void UndoDispel() {
    card->UndoDispel();
    PublishUndo(BlockerDispelledEvent{card, hit.triggerCard});
  }

  BlockerHit hit;
};

}  // namespace rules
