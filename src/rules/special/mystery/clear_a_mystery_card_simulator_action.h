/*
 * Opens a mystery card that lies on top: its blocker is triggered first, and then the hidden card
 * takes its slot. A covered card is logged and refused before anything changes.
 */
#pragma once

#include "rules/actions/trigger_blocker_simulator_action.h"
#include "rules/special/mystery/replace_card_on_tableau_simulator_action.h"

namespace rules {

class ClearAMysteryCardSimulatorAction final : public TableauCardAction<MysteryCard> {
 public:
  using TableauCardAction::TableauCardAction;

 private:
  bool Execute() override {
    if (!tableau.IsOnTop(card)) {
      simulator.Logger().Info("Asked to clear a card that is not on top");
      return false;
    }
    Run<TriggerBlockerSimulatorAction>(card);
    Run<ReplaceCardOnTableauSimulatorAction>(card);
    return true;
  }
};

}  // namespace rules
