/*
 * Puts the slot's next wildcard on the discard pile, unless one already lies on top. The purchase,
 * if one is needed, comes before the move, and OnUndo does not reverse it: the card returns to the
 * slot, and the bought wildcard stays in the inventory.
 */
#pragma once

#include "rules/actions/booster_account.h"
#include "rules/actions/simulator_action.h"
#include "rules/cards/wildcard.h"
#include "rules/modules/wildcard_slot.h"

namespace rules {

// The offered wildcard goes onto the discard pile. A player who owns none buys one; it is spent only when it is used.
class PlayAWildCardSimulatorAction final : public SimulatorAction {
 public:
  PlayAWildCardSimulatorAction(DuvedodozSimulator& simulator, WildcardSlot& slot)
      : SimulatorAction(simulator), slot(slot) {}

  bool IsFreeToUndo() const override { return true; }

 private:
  bool Execute() override {
    if (slot.Count() == 0 || Is<Wildcard>(discardPile.TopCard())) return false;
    if (!wildcards.IsOwnedOrAffordable(simulator.WildcardCost())) return false;
    // Reached only if the player owns a wildcard or can afford one, so Buy need not check again.
    if (!wildcards.IsOwned()) Buy();
    discardPile.Push(slot.Pop());
    Publish(Played(discardPile.TopCard()));
    return true;
  }

  void OnUndo() override {
    const CardPtr wildcard = discardPile.Pop();
    slot.Push(wildcard);
    PublishUndo(Played(wildcard));
  }

  void Buy() {
    cost = simulator.WildcardCost();
    wildcards.Buy(cost);
    // With 3 earlier uses this is play 4, and the price is set to that of play 5.
    const int thisPlay = simulator.NumberOfTimesWildcardUsed() + 1;
    simulator.WildcardCost().SetCurrency(simulator.GetItemCost(ItemType::WildCard, thisPlay + 1));
  }

  WildcardPlayedEvent Played(const CardPtr& wildcard) const {
    return {wildcard, cost, stockPile.IsEmpty(), true, simulator.LevelData().Multiplier, wildcards.Discount()};
  }

  WildcardSlot& slot;
  BoosterAccount wildcards{simulator, ItemType::WildCard};
  Currency cost;
};

}  // namespace rules
