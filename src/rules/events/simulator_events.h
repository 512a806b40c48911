#pragma once

#include <memory>
#include <string>

#include "rules/cards/card_fwd.h"
#include "rules/economy/currency.h"

namespace rules {

class SimulatorAction;

ENUM(SimulatorState, NotStarted = 0, Started = 1, Won = 2);

struct SimulatorStateChangedEvent {
  SimulatorState NewState{};
  // An event that was held back may arrive when the simulator is gone.
  std::weak_ptr<DuvedodozSimulator> Simulator{};
  bool CausedByCheat = false;
  std::string ToString() const;
};

struct SimulatorStartedEvent {
  std::string ToString() const { return "SimulatorStartedEvent"; }
};

// After each move, but before it is put on the undo stack.
struct SimulatorActionExecutedEvent {
  std::shared_ptr<SimulatorAction> SimAction;
};

struct UndoCountChangedEvent {
  int NewAmount = 0;
  bool IsFreeToUndo = false;
};

struct UndoActionExecutedEvent {
  Currency Cost{};
  int Multiplier = 1;
  float Discount = 1;
};

struct ICurrencyChangedEvent {
  int64_t OldAmount = 0;
  int64_t NewAmount = 0;
};
struct CostOfUndoChangedEvent : ICurrencyChangedEvent {};
struct WildcardCostChangedEvent : ICurrencyChangedEvent {};
struct LollipopCostChangedEvent : ICurrencyChangedEvent {};
struct BuyNewCardsCostChangedEvent : ICurrencyChangedEvent {};

struct Plus2ActivatingEvent {};
struct CrashingUfoActivatedEvent {};

}  // namespace rules
