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
      if (!shifter->IsTicking() || !Run<TriggerBlockerSimulatorAction>(shifter)) continue;
      Publish(ShifterCardShiftedEvent{shifter, shifter->GetRankAndSuit(), shifter->PreviewRankAndSuit()});
    }
  }

  void RefreshTicking() override {
    for (const auto& shifter : tickerCards) shifter->SetTicking(tableau.IsOnTop(shifter));
  }
};

}  // namespace rules
