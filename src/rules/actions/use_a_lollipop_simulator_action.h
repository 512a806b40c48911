#pragma once

#include "rules/actions/booster_account.h"
#include "rules/actions/simulator_action.h"
#include "rules/cards/lollipop_card.h"

namespace rules {

// The hammer on the discard pile destroys a card of the tableau or of the hold slot, and leaves the game.
class UseALollipopSimulatorAction final : public SimulatorAction {
 public:
  UseALollipopSimulatorAction(DuvedodozSimulator& simulator, std::shared_ptr<LollipopCard> lollipopCard,
                              CardPtr cardToDestroy, bool isTargetInHoldSlot);

  std::string ToString() const override;

 private:
  bool Execute() override;
  void OnUndo() override;
  ActionPtr CreateHit() const;

  std::shared_ptr<LollipopCard> lollipopCard;
  CardPtr target;
  bool isTargetInHoldSlot;
  BoosterAccount lollipops{simulator, ItemType::Lollipop};
};

}  // namespace rules
