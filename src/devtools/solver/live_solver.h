#pragma once

#include <functional>
#include <optional>

#include "contracts/devtools/live_solver_events.h"
#include "devtools/solver/solver_ai.h"
#include "framework/disposables.h"
#include "framework/events/event_bus.h"

namespace devtools {

struct LiveSolverSuggestionEvent {
  devtools::SolverSuggestion SolverSuggestion;
};

// Puts the solver beside a level that somebody is playing. Once activated, it announces after every move what it would
// do next.
class LiveSolver {
 public:
  using SimulatorSource = std::function<rules::DuvedodozSimulator&()>;

  // Announces itself. The bus must carry the simulator's events; the simulator is asked for at the first activation.
  LiveSolver(framework::IEventBus& eventBus, SimulatorSource runningSimulator,
             levels::SolverGameplayVariation variation);

 private:
  void OnActivate(const LiveSolverActivateEvent& event);
  void OnStep(const LiveSolverStepEvent& event);
  void Initialize();
  void Suggest();

  framework::IEventBus& eventBus;
  SimulatorSource runningSimulator;
  levels::SolverGameplayVariation variation;
  LevelSolverStats stats;
  std::optional<FairlyGoodSolverAI> ai;
  bool isActive = false;
  bool isStepping = false;
  framework::CompositeDisposable subscriptions;
};

}  // namespace devtools
