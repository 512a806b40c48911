/*
 * Plays levels in bulk from the command line, prints a table of win rates and saves the figures.
 * The arguments are turned into settings and batch options, the levels are loaded by them, and the
 * batch runs until it is done or Ctrl+C stops it. The exit code is 0 for a full run without
 * complaints, 1 for a run that was stopped or has complaints, and 2 for an exception.
 */
#include <fmt/core.h>
#include <unistd.h>

#include <csignal>
#include <span>

#include "base/json.h"
#include "base/text.h"
#include "devtools/solver/win_rate_table.h"
#include "devtools/testing/mock_app_context.h"
#include "engine/platform/files.h"

namespace devtools {
namespace {

constexpr std::string_view usage = R"(tools/solve_levels [OPTION...] [LEVEL...]
Plays all levels, or those with these numbers, and writes the figures to ./SolverResults.
  --games N        games for each level (500)
  --workers N      threads (one for each processor)
  --seed N         deals the same games as the last time with this number
  --settings FILE  JSON with members of MultiLevelSolverSettings, such as solverGameplayVariations
)";

// A signal handler can't capture anything, so it finds the batch through this global.
std::atomic<MultiLevelsSolver*> runningBatch;

struct Request {
  MultiLevelSolverSettings settings;
  MultiLevelsSolver::Options options;
};

int32_t PositiveNumber(std::string_view text) {
  // Text that is no number becomes 0 and fails the same check as 0 or -3.
  const int32_t number = base::ParseInt32(text).value_or(0);
  if (number < 1) throw base::FormatError(fmt::format("Expected a number above 0, but found \"{}\".\n{}", text, usage));
  return number;
}

void ApplyOption(Request& request, std::string_view option, const char* value) {
  if (option == "--games") {
    request.settings.numberOfRepetitions = PositiveNumber(value);
  } else if (option == "--workers") {
    request.options.workers = PositiveNumber(value);
  } else if (option == "--seed") {
    request.options.seed = PositiveNumber(value);
  } else if (option == "--settings") {
    const auto text = engine::Files::Read(value);
    if (!text) throw base::IoError(fmt::format("There is no file {}.", value));
    // Options are applied in order to the same settings, so a file named after --games can replace
    // that number.
    base::ReadJsonStrictly(base::TypeOf<MultiLevelSolverSettings>(), &request.settings, *text, base::mappedJson, value);
  } else {
    throw base::FormatError(std::string(usage));
  }
}

Request ReadArguments(std::span<char*> arguments) {
  Request request;
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string_view argument = arguments[i];
    if (argument.starts_with("--")) {
      // The increment also makes the loop skip the value. An option at the very end gets an empty
      // text instead of a read past the arguments.
      ApplyOption(request, argument, ++i < arguments.size() ? arguments[i] : "");
    } else if (PositiveNumber(argument) <= Settings::LevelProgression().LevelsCount()) {
      // The numbers are gathered as text: the arguments 3 and 17 make " 3 17".
      request.settings.ordinalWhiteList += fmt::format(" {}", argument);
    } else {
      throw base::ArgumentError("level", fmt::format("There is no level {}.", argument));
    }
  }
  return request;
}

// On a terminal each text takes the place of the last.
void ShowProgress(const std::string& text) {
  const std::string line = base::ReplaceAll(text, "\n", " ");
  // The escape code erases the line and the return goes back to its start, which works only for a
  // single line; hence the replaced line breaks. Piped output gets a line for each text.
  fmt::print(stderr, "{}", isatty(STDERR_FILENO) ? "\033[K" + line + "\r" : line + "\n");
}

bool SolveUntilInterrupted(MultiLevelsSolver& batch) {
  runningBatch = &batch;
  // The pointer is set before the handler is installed, as the handler uses it without a check.
  std::signal(SIGINT, [](int) { runningBatch.load()->Stop(); });
  // Restores the default on leaving, also by an exception, so a later Ctrl+C can't reach a batch
  // that is gone.
  const base::Subscription restoring([] { std::signal(SIGINT, SIG_DFL); });
  return batch.Solve();
}

bool SolveLevels(std::span<char*> arguments) {
  MockAppContext context;
  context.PutAllLevelsInPlay();
  // The context has to exist by now, because level numbers are checked against its count of
  // levels.
  Request request = ReadArguments(arguments);
  request.options.showUserFeedback = ShowProgress;
  const Levels levels = LoadLevelsOf(request.settings);
  if (levels.empty()) throw base::ArgumentError("level", "These settings leave no level to solve.");

  MultiLevelsSolver batch(request.settings, levels, request.options);
  // A stopped batch prints no table and writes no CSV.
  if (!SolveUntilInterrupted(batch)) return false;
  const std::vector<std::string> complaints = UnsoundLevels(batch);
  if (complaints.empty()) ShowProgress("All solvers completed successfully.");
  fmt::print("\n{}\nSeed: {}\nSaved to: {}\n", WinRateTable(batch), request.options.seed, batch.WriteCsv().string());
  batch.Metrics().LogToConsole();
  for (const std::string& complaint : complaints) fmt::print(stderr, "{}\n", complaint);
  // Complaints come after the results have been saved, so a run that exits with 1 may still have
  // left its figures.
  return complaints.empty();
}

}  // namespace
}  // namespace devtools

int main(int count, char** arguments) {
  try {
    return devtools::SolveLevels({arguments + 1, arguments + count}) ? 0 : 1;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n{}", error.what(), base::CausesOf(std::current_exception()));
    return 2;
  }
}
