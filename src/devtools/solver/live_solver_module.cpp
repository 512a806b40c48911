/*
 * Gives each game on the mat a live solver and adds the console controls for it. The two sides
 * meet only on the event bus: the buttons publish events, and the label shows the last suggestion
 * that came back.
 */
#include <memory>

#include "board/mat/mat_controller.h"
#include "contracts/services.h"
#include "devtools/solver/live_solver.h"
#include "framework/console/command_set.h"

namespace devtools {
namespace {

// Has a live solver stand by in every game on the mat.
class LiveSolverModule final : public board::ModuleController {
 public:
  void OnInitialized() override {
    auto solver = std::make_shared<LiveSolver>(EventBus(), Simulator());
    // The closure is the solver's only owner, so the solver goes when the game lets go of this
    // subscription.
    KeepForThisGame(base::Subscription([solver = std::move(solver)]() mutable { solver.reset(); }));
  }
};

const board::MatModuleHook liveSolver(1000, [](board::MatController& mat) { mat.AddModule<LiveSolverModule>(); });

const framework::CommandSet controls("LiveSolver", framework::CommandScope::Level, [](framework::Declarations& add) {
  const auto hint = std::make_shared<std::string>("none");
  // The label's closure keeps this subscription alive after the declaration has run; the hint is
  // shared between both.
  const auto listening = std::make_shared<base::Subscription>(Services::EventBus().Listen<LiveSolverSuggestionEvent>(
      [hint](const auto& event) { *hint = event.SolverSuggestion.SuggestionString(); }));
  add.Group("Solver");
  add.Label("Hint", [hint, listening] { return *hint; });
  add.Button("Hints on or off", [] { Services::EventBus().Publish(LiveSolverActivateEvent{.Toggle = true}); })
      .Guarded("ToggleSolver");
  add.Button("Play one move",
             [] {
               // A step needs the AI, which the first activation creates. This also leaves the
               // hints switched on.
               Services::EventBus().Publish(LiveSolverActivateEvent{});
               Services::EventBus().Publish(LiveSolverStepEvent{});
             })
      .Guarded("SolverStep");
});

}  // namespace
}  // namespace devtools
