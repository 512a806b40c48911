/*
 * Plays a batch of levels on several threads and writes the results as a CSV file. The constructor
 * prepares a MultiRunLevelSolver for each level and draws the seeds in the order of the levels, so
 * the deals don't depend on which worker plays them. Solve hands out the games, and WriteCsv
 * collects the results afterwards. Each stage leaves its time in the metrics, so log them last.
 */
#include "devtools/solver/multi_levels_solver.h"

#include <fmt/core.h>

#include <chrono>
#include <mutex>
#include <ranges>

#include "base/clock.h"
#include "devtools/solver/batch_progress.h"
#include "devtools/solver/result_formatter.h"
#include "engine/platform/files.h"

namespace devtools {
namespace {

using framework::ConsoleLog;

// Runs from its construction, on a clock that changes of the system time don't touch.
class Stopwatch {
 public:
  base::TimeSpan Elapsed() const {
    // A tick is 100 nanoseconds, so one millisecond gives 10,000.
    return {(std::chrono::steady_clock::now() - start) / std::chrono::nanoseconds(100)};
  }

 private:
  std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

// 0:03:27.5120000
std::string ShortText(base::TimeSpan span) {
  // Days are shown only when there are some: a day and two hours give 1:2:00:00.
  std::string text = span.Days() > 0 ? fmt::format("{}:", span.Days()) : "";
  text += fmt::format("{}:{:02}:{:02}", span.Hours(), span.Minutes(), span.Seconds());
  // The ticks beyond the last full second, padded to seven digits: 5,120,000 become .5120000.
  const int64_t fraction = span.ticks % base::ticksPerSecond;
  return fraction == 0 ? text : text + fmt::format(".{:07}", fraction);
}

}  // namespace

Levels LoadLevelsOf(const MultiLevelSolverSettings& settings) {
  const Stopwatch stopwatch;
  Levels levels = settings.LoadLevelData();
  ConsoleLog::Info("-----> Load data time: " + ShortText(stopwatch.Elapsed()));
  return levels;
}

void SolverTimingMetrics::LogToConsole() const {
  ConsoleLog::Info("-----> Preparation time: " + ShortText(PreparationTime));
  ConsoleLog::Info("-----> Solve time: " + ShortText(SolvingTime));
  ConsoleLog::Info("-----> Output generation time: " + ShortText(OutputTime));
  ConsoleLog::Info("-----> Total time: " + ShortText(PreparationTime + SolvingTime + OutputTime));
}

MultiLevelsSolver::MultiLevelsSolver(MultiLevelSolverSettings batchSettings, const Levels& levels, Options batchOptions)
    : settings(std::move(batchSettings)), options(std::move(batchOptions)) {
  // Reads the member, since batchSettings has already been moved from.
  Show(fmt::format("Preparing solvers for execution, please wait...\n[{}-{}], N:{}, V:{}", settings.startOrdinal,
                   settings.endOrdinal, settings.numberOfRepetitions, settings.solverGameplayVariations.size()));
  const Stopwatch stopwatch;
  base::Random seeds(options.seed);
  // The deque builds each solver in place. A growing vector would have to move them, which their
  // atomic counter forbids.
  for (const auto& level : levels) solvers.emplace_back(level, level->currentLevelOrdinal, settings, seeds);
  metrics.PreparationTime = stopwatch.Elapsed();
}

bool MultiLevelsSolver::Solve() {
  ConsoleLog::Info(settings.threadedExecution ? fmt::format("Solve using {} threads", options.workers)
                                              : "Single threaded execution.");
  Show(fmt::format("Executing solvers using {} threads. Please wait...", options.workers));
  const Stopwatch stopwatch;
  BatchProgress progress(static_cast<int>(solvers.size()));
  std::mutex progressMutex;
  // Counting and showing share one lock, so the texts come one at a time and in order.
  const auto onLevelDone = [&] {
    const std::lock_guard lock(progressMutex);
    if (const auto text = progress.OnLevelCompleted(stopwatch.Elapsed().TotalSeconds())) Show(*text);
  };

  // Forty levels make one call of forty when threaded, and otherwise forty calls of one, each
  // finished before the next begins. Without levels the loop isn't entered.
  const size_t levelsAtOnce = settings.threadedExecution ? solvers.size() : 1;
  for (size_t first = 0; first < solvers.size(); first += levelsAtOnce) {
    if (PlayLevels(first, levelsAtOnce, onLevelDone)) continue;
    if (!settings.threadedExecution) throw base::Error("Solver failure!");
    ConsoleLog::Error("SolveAllMultiThreaded() operation encountered errors: Solver failure!");
  }
  metrics.SolvingTime = stopwatch.Elapsed();
  if (isCancelled) ConsoleLog::Warning("AllLevelsSolver was cancelled (no output file written).");
  return !isCancelled;
}

// Workers take games and not levels, so that one slow level doesn't leave the others idle.
bool MultiLevelsSolver::PlayLevels(size_t firstLevel, size_t levelCount, const std::function<void()>& onLevelDone) {
  // The levels share their settings, so the first one's number of games holds for the others too.
  const size_t gamesPerLevel = solvers[firstLevel].GameCount();
  std::atomic<size_t> nextGame = 0;
  std::atomic<bool> isAborted = false;
  const auto work = [&] {
    // The atomic counter gives each game to one worker. With 6 games per level, number 15 is game
    // 3 of the level two after the first. The flags are looked at between games, so a game that
    // has begun is played to its end.
    for (size_t game = nextGame++; game < levelCount * gamesPerLevel && !isCancelled && !isAborted; game = nextGame++) {
      MultiRunLevelSolver& level = solvers[firstLevel + game / gamesPerLevel];
      if (!level.Play(game % gamesPerLevel) && settings.abortOnFirstSolverFailure) isAborted = true;
      // Failed games count as well, or their level would not be reported as done.
      if (level.CountOff()) onLevelDone();
    }
  };
  std::vector<std::thread> workers;
  // The number of processors may be reported as 0; one worker is then started, which front() below
  // relies on.
  for (unsigned i = 0; i < std::max(options.workers, 1u); ++i) workers.emplace_back(work);
  workers.front().join();
  if (isCancelled) ConsoleLog::Warning("Cancellation requested, waiting for jobs to finish...");
  for (std::thread& worker : workers | std::views::drop(1)) worker.join();
  return !isAborted;
}

// Only for when Solve has returned, because the runs are read without a lock.
std::string MultiLevelsSolver::ToCsv() const {
  std::vector<VariationResults> results;
  for (const MultiRunLevelSolver& solver : solvers) results.push_back(solver.Results());
  return ResultFormatter::ToCSV(results, settings.outputStructure);
}

std::filesystem::path MultiLevelsSolver::WriteCsv(const std::filesystem::path& folder) {
  // Measures the building of the text along with the writing.
  const Stopwatch stopwatch;
  const std::filesystem::path file = folder / settings.FileName(base::Clock::Now());
  ConsoleLog::Info("Write output to file");
  engine::Files::Replace(file, ToCsv());
  metrics.OutputTime = stopwatch.Elapsed();
  return file;
}

void MultiLevelsSolver::Show(const std::string& text) const {
  // Calling an empty std::function would throw.
  if (options.showUserFeedback) options.showUserFeedback(text);
}

}  // namespace devtools
