#include <memory>

#include "board/mat/mat_controller.h"
#include "devtools/solver/live_solver.h"

namespace devtools {
namespace {

// Has a live solver stand by in every game on the mat.
class LiveSolverModule final : public board::ModuleController {
 public:
  void OnInitialized() override {
    auto solver = std::make_shared<LiveSolver>(EventBus(), Simulator());
    KeepForThisGame(base::Subscription([solver = std::move(solver)]() mutable { solver.reset(); }));
  }
};

const board::MatModuleHook liveSolver(1000, [](board::MatController& mat) { mat.AddModule<LiveSolverModule>(); });

}  // namespace
}  // namespace devtools
