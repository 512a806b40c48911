#pragma once

#include <atomic>
#include <deque>
#include <filesystem>
#include <functional>
#include <thread>

#include "devtools/solver/batch_settings.h"
#include "devtools/solver/multi_run_level_solver.h"

namespace devtools {

// Logs how long it took.
Levels LoadLevelsOf(const MultiLevelSolverSettings& settings);

struct SolverTimingMetrics {
  void LogToConsole() const;

  base::TimeSpan PreparationTime;
  base::TimeSpan SolvingTime;
  base::TimeSpan OutputTime;
};

// One batch: every level, so many times in every variation, on all processors. A game exists only while it is played.
class MultiLevelsSolver {
 public:
  struct Options {
    unsigned workers = std::thread::hardware_concurrency();
    // Of the deals. The same one gives the same batch, on any number of workers.
    int32_t seed = base::SharedRandom().Next();
    // Gets the texts of the progress, from any worker, one at a time.
    std::function<void(const std::string&)> showUserFeedback{};
  };

  // Prepares the levels, and fails on one that makes no sense.
  MultiLevelsSolver(MultiLevelSolverSettings settings, const Levels& levels, Options options);

  // False when it was stopped. With abortOnFirstSolverFailure a threaded batch ends early and leaves the rest without
  // figures, and any other throws.
  bool Solve();
  // From any thread, and from a signal handler.
  void Stop() { isCancelled = true; }

  const std::deque<MultiRunLevelSolver>& LevelSolvers() const { return solvers; }
  std::string ToCsv() const;
  // Answers the file.
  std::filesystem::path WriteCsv(const std::filesystem::path& folder = "./SolverResults");
  const SolverTimingMetrics& Metrics() const { return metrics; }

 private:
  // Answers false after a failure that aborts.
  bool PlayLevels(size_t firstLevel, size_t levelCount, const std::function<void()>& onLevelDone);
  void Show(const std::string& text) const;

  MultiLevelSolverSettings settings;
  Options options;
  std::deque<MultiRunLevelSolver> solvers;
  std::atomic<bool> isCancelled = false;
  SolverTimingMetrics metrics;
};

}  // namespace devtools
