/*
 * Measures how many games a second the batch solver plays with eight workers, and how many times
 * faster that is than with one.
 */
#include "base/figure.h"
#include "devtools/solver/multi_levels_solver.h"
#include "devtools/testing/mock_app_context.h"

namespace devtools {
namespace {

// Over all shipped levels.
double GamesPerSecond(unsigned workers) {
  MockAppContext context;
  context.PutAllLevelsInPlay();
  MultiLevelSolverSettings settings;
  settings.numberOfRepetitions = 200;
  const Levels levels = settings.LoadLevelData();
  // The same seed for both worker counts keeps the work equal, and loading stays outside the
  // measured time.
  MultiLevelsSolver batch(settings, levels, {.workers = workers, .seed = 1});
  return static_cast<double>(levels.size()) * settings.numberOfRepetitions / base::SecondsFor([&] { batch.Solve(); });
}

}  // namespace

FIGURE(solver_games_per_second) {
  return GamesPerSecond(8);
}

FIGURE(solver_scaling) {
  const double alone = GamesPerSecond(1);
  return GamesPerSecond(8) / alone;
}

}  // namespace devtools
