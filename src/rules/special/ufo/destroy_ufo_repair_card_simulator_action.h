/*
 * Collects one repair card and, when none is left, sends the crashed UFO off to hit its targets
 * and then destroys it. A repair card that is still covered is refused with a log entry.
 */
#pragma once

#include "rules/actions/destroy_card_from_tableau_simulator_action.h"
#include "rules/special/ufo/activate_ufo_card_simulator_action.h"
#include "rules/special/ufo/ufo_cards.h"

namespace rules {

// A piece of the crashed UFO is collected. The last one makes it fly.
class DestroyUfoRepairCardSimulatorAction final : public TableauCardAction<UfoRepairCard> {
 public:
  using TableauCardAction::TableauCardAction;

 private:
  bool Execute() override {
    if (!tableau.IsOnTop(card)) {
      simulator.Logger().Info("Asked to clear a UfoRepairCard that is not on top");
      return false;
    }
    simulator.PublishAndRegisterUndo(UfoRepairCardActivatedEvent{card});
    Run<DestroyCardFromTableauSimulatorAction>(card, DestroyCardReason::UfoRepairCard);
    // The search runs after the destruction, so the piece just collected no longer counts.
    if (!tableau.Find(Is<UfoRepairCard>)) LaunchCrashedUfo();
    return true;
  }

  void LaunchCrashedUfo() const {
    const auto crashed = tableau.GetCardsOfType<UfoCrashCard>();
    // None or several crashed UFOs throw, but only once the last repair card has gone.
    if (crashed.size() != 1)
      throw base::InvalidOperationError("A level with repair cards needs exactly one crashed UFO");
    Run<ActivateUfoCardSimulatorAction>(crashed.front(), UfoTrigger::Crashed, true);
    Run<DestroyCardFromTableauSimulatorAction>(crashed.front(), DestroyCardReason::UfoCrashedCard);
  }
};

}  // namespace rules
