/*
 * Lets a solver AI watch a running game and answers the events that control it. The first
 * activation builds the AI, and a step before that does nothing. While the AI makes its own move,
 * isStepping holds back the suggestions that the simulator's events would cause, and OnStep gives
 * one afterwards.
 */
#include "devtools/solver/live_solver.h"

#include "framework/logging.h"
#include "levels/data/level_data.h"
#include "rules/events/simulator_events.h"

namespace devtools {

LiveSolver::LiveSolver(framework::IEventBus& eventBus, rules::DuvedodozSimulator& simulator)
    : eventBus(eventBus), simulator(simulator) {
  subscriptions += eventBus.Listen<&LiveSolver::OnActivate>(this);
  subscriptions += eventBus.Listen<&LiveSolver::OnStep>(this);
  // Published last, so that an activation sent in reply is already heard.
  eventBus.Publish(LiveSolverStartedEvent{});
}

void LiveSolver::Initialize() {
  subscriptions += eventBus.Listen<rules::SimulatorActionExecutedEvent>([this](const auto&) {
    if (!isStepping) Suggest();
  });
  const levels::SolverGameplayVariation variation = Services::LevelProgression().LevelData()->FirstVariation();
  ai.emplace(variation.useHoldSlot, variation.allowedEndGamePurchases,
             levels::BoosterBehaviour::ActivateBeforeFirstPurchase, false);
  ai->Init(simulator, stats);
}

void LiveSolver::OnActivate(const LiveSolverActivateEvent& event) {
  if (!ai) Initialize();
  // Without Toggle the event switches on, however often it comes; with it the state flips.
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
  // Ends the stepping state before the next suggestion is asked for.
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
