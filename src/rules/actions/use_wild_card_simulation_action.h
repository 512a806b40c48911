#pragma once

#include "rules/actions/booster_account.h"
#include "rules/actions/simulator_action.h"
#include "rules/cards/wildcard.h"

namespace rules {

// A card is played onto the wildcard on the discard pile, which costs an item if it is the player's own.
class UseWildCardSimulationAction final : public SimulatorAction {
 public:
  UseWildCardSimulationAction(DuvedodozSimulator& simulator, std::shared_ptr<Wildcard> wildcard, CardPtr targetCard)
      : SimulatorAction(simulator), wildcard(std::move(wildcard)), targetCard(std::move(targetCard)) {}

  const CardPtr& TargetCard() const { return targetCard; }

 private:
  bool Execute() override {
    if (wildcard->UserInventoryCard()) wildcards.Spend();
    simulator.ClearACard(targetCard);
    return true;
  }

  void OnUndo() override {
    if (wildcard->UserInventoryCard()) wildcards.Refund();
  }

  std::shared_ptr<Wildcard> wildcard;
  CardPtr targetCard;
  BoosterAccount wildcards{simulator, ItemType::WildCard};
};

}  // namespace rules
