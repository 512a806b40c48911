#pragma once

#include "rules/actions/trigger_blocker_simulator_action.h"
#include "rules/modules/ticking_module.h"
#include "rules/special/shifter/shifter_card.h"

namespace rules {

class ShifterModule final : public TickingModule<ShifterCard> {
 public:
  explicit ShifterModule(DuvedodozSimulator& simulator) : TickingModule(simulator) {
    OnUndo<CardActivatedEvent>([this] { RefreshTicking(); });
    OnUndo<FlyingCardTriggeredEvent>([this] { RefreshTicking(); });
  }

 private:
  void DoTick() override {
    for (const auto& shifter : tickerCards) {
      // A coin card that a played shifter uncovers makes a turn before this module has heard of the play.
      if (!shifter->IsTicking() || AreSameCard(shifter, discardPile.TopCard())) continue;
      Run<TriggerBlockerSimulatorAction>(shifter);
      Publish(ShifterCardShiftedEvent{shifter, shifter->GetRankAndSuit(), shifter->PreviewRankAndSuit()});
    }
  }

  void RefreshTicking() override {
    for (const auto& shifter : tickerCards) shifter->SetTicking(tableau.IsOnTop(shifter));
  }
};

}  // namespace rules
