#pragma once

#include "rules/actions/playing_a_card.h"
#include "rules/actions/simulator_action.h"

namespace rules {

// What hits a blocker. A module's own turn has none of it.
struct BlockerHit {
  CardPtr triggerCard{};
  // What else the same blast hits.
  Cards otherCardsTriggered{};
  // The trigger card is the wildcard on the discard pile, and is used up.
  bool consumesTriggerCard = false;
};

// One hit on a blocker, or one turn of a card that ticks.
class TriggerBlockerSimulatorAction final : public SimulatorAction {
 public:
  TriggerBlockerSimulatorAction(DuvedodozSimulator& simulator, const CardPtr& card, BlockerHit hit = {})
      : SimulatorAction(simulator),
        blocker(*As<IBlockerCard>(card)),
        consumesTriggerCard(hit.consumesTriggerCard),
        triggered{card, std::move(hit.triggerCard), std::move(hit.otherCardsTriggered)} {}

  std::string ToString() const override { return NameWith(triggered.Blocker); }

 private:
  bool Execute() override {
    const CardPtr& card = triggered.Blocker;
    // A blast chooses all its targets first, and a cannon that it sets off may get to one of them sooner.
    if (card->Type() == CardType::LiquoriceCard && !blocker.IsBlockerActive()) return false;
    if (consumesTriggerCard) ConsumeWildcardIfNeeded(simulator, card, false);
    blocker.Trigger();
    triggered.BlockerActiveAfterTrigger = blocker.IsBlockerActive();
    Publish(triggered);
    constexpr CardTypes takesDamage{CardType::LiquoriceCard, CardType::ChocolateCard, CardType::FlyingCard};
    if (takesDamage.Has(card->Type())) Publish(BlockerDamageTakenEvent{card});
    return true;
  }

  void OnUndo() override {
    blocker.UndoTrigger();
    triggered.BlockerActiveAfterTrigger = false;
    PublishUndo(triggered);
  }

  IBlockerCard& blocker;
  bool consumesTriggerCard;
  BlockerTriggeredEvent triggered;
};

}  // namespace rules
