#include "devtools/solver/live_solver.h"

#include "framework/logging.h"
#include "rules/events/simulator_events.h"

namespace devtools {

LiveSolver::LiveSolver(framework::IEventBus& eventBus, SimulatorSource runningSimulator,
                       levels::SolverGameplayVariation variation)
    : eventBus(eventBus), runningSimulator(std::move(runningSimulator)), variation(std::move(variation)) {
  subscriptions += eventBus.Listen<&LiveSolver::OnActivate>(this);
  subscriptions += eventBus.Listen<&LiveSolver::OnStep>(this);
  eventBus.Publish(LiveSolverStartedEvent{});
}

void LiveSolver::Initialize() {
  subscriptions += eventBus.Listen<rules::SimulatorActionExecutedEvent>([this](const auto&) {
    if (!isStepping) Suggest();
  });
  ai.emplace(variation.useHoldSlot, variation.allowedEndGamePurchases,
             levels::BoosterBehaviour::ActivateBeforeFirstPurchase, false);
  ai->Init(runningSimulator(), stats);
}

void LiveSolver::OnActivate(const LiveSolverActivateEvent& event) {
  if (!ai) Initialize();
  isActive = !event.Toggle || !isActive;
  Suggest();
}

void LiveSolver::OnStep(const LiveSolverStepEvent&) {
  if (!ai) return;
  isStepping = true;
  ai->SetAllowSimulatorUpdate(true);
  base::Subscription stepping([this] {
    ai->SetAllowSimulatorUpdate(false);
    isStepping = false;
  });
  ai->TryPlayAnAction();
  stepping.Dispose();
  Suggest();
}

void LiveSolver::Suggest() {
  if (!isActive) return;
  const SolverSuggestion suggestion = ai->GetSuggestion();
  framework::Log::Info(suggestion.SuggestionString());
  eventBus.Publish(LiveSolverSuggestionEvent{suggestion});
}

}  // namespace devtools
