#pragma once

#include <optional>

#include "contracts/session/control_events.h"
#include "devtools/solver/solver_ai.h"
#include "framework/disposables.h"
#include "framework/events/event_bus.h"

namespace devtools {

using session::LiveSolverActivateEvent;
using session::LiveSolverStartedEvent;

// Lets the solver play one move.
struct LiveSolverStepEvent {};

struct LiveSolverSuggestionEvent {
  devtools::SolverSuggestion SolverSuggestion;
};

// Puts the solver beside a level that somebody is playing. Once activated, it announces after every move what it would
// do next.
class LiveSolver {
 public:
  // Announces itself. The bus must carry the simulator's events.
  LiveSolver(framework::IEventBus& eventBus, rules::DuvedodozSimulator& simulator);

 private:
  void OnActivate(const LiveSolverActivateEvent& event);
  void OnStep(const LiveSolverStepEvent& event);
  void Initialize();
  void Suggest();

  framework::IEventBus& eventBus;
  rules::DuvedodozSimulator& simulator;
  LevelSolverStats stats;
  std::optional<FairlyGoodSolverAI> ai;
  bool isActive = false;
  bool isStepping = false;
  framework::CompositeDisposable subscriptions;
};

}  // namespace devtools
