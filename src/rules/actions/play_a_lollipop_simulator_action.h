/*
 * Puts the slot's next hammer on the discard pile, unless a wildcard or another hammer already
 * lies on top. A player without one pays in coins first. OnUndo only moves the card back: a hammer
 * that was bought on the way stays in the inventory.
 */
#pragma once

#include "rules/actions/booster_account.h"
#include "rules/actions/simulator_action.h"
#include "rules/cards/lollipop_card.h"
#include "rules/cards/wildcard.h"
#include "rules/modules/lollipop_slot.h"

namespace rules {

// The offered hammer goes onto the discard pile. A player who owns none buys one; it is spent only when it is used.
class PlayALollipopSimulatorAction final : public SimulatorAction {
 public:
  PlayALollipopSimulatorAction(DuvedodozSimulator& simulator, LollipopSlot& slot)
      : SimulatorAction(simulator), slot(slot) {}

  bool IsFreeToUndo() const override { return true; }

 private:
  bool Execute() override {
    const CardPtr top = discardPile.TopCard();
    if (slot.Count() == 0 || Is<Wildcard>(top) || Is<LollipopCard>(top)) return false;
    if (!lollipops.IsOwnedOrAffordable(simulator.LollipopCost())) return false;
    if (!lollipops.IsOwned()) Buy();
    discardPile.Push(slot.Pop());
    Publish(Played(discardPile.TopCard()));
    return true;
  }

  void OnUndo() override {
    const CardPtr lollipop = discardPile.Pop();
    slot.Push(lollipop);
    PublishUndo(Played(lollipop));
  }

  void Buy() {
    // Copied before the price changes below. It keeps its default value when the player already
    // owned a hammer, and the event then carries that.
    cost = simulator.LollipopCost();
    lollipops.Buy(cost);
    // With no earlier use this is play 1, and the price is set to that of play 2.
    const int thisPlay = simulator.NumberOfTimesLollipopUsed() + 1;
    simulator.LollipopCost().SetCurrency(simulator.GetItemCost(ItemType::Lollipop, thisPlay + 1));
  }

  LollipopCardPlayedEvent Played(const CardPtr& lollipop) const {
    return {lollipop, cost, stockPile.IsEmpty(), simulator.LevelData().Multiplier, lollipops.Discount()};
  }

  LollipopSlot& slot;
  BoosterAccount lollipops{simulator, ItemType::Lollipop};
  Currency cost;
};

}  // namespace rules
