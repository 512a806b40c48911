/*
 * Plays the games of one level by number and sorts their runs by variation. The remainder of the
 * number picks the variation and the quotient the repetition: with 3 variations, game 7 is
 * repetition 2 of variation 1, counted from zero. Play writes only to its own slot in runs, whose
 * size is fixed from the start, so different games can go on at once. The methods that read the
 * runs take no lock and belong after the games.
 */
#include "devtools/solver/multi_run_level_solver.h"

#include <fmt/core.h>

#include "devtools/solver/level_solver.h"
#include "devtools/solver/result_formatter.h"
#include "player_data/settings/simulator_settings.h"

namespace devtools {

// A negative number of repetitions counts as none. The size of runs is taken from the member
// variations, which must stay declared before it.
MultiRunLevelSolver::MultiRunLevelSolver(std::shared_ptr<const levels::LevelData> levelData, int32_t levelOrdinal,
                                         const levels::SolverSettings& settings, base::IRandom& seeds)
    : level(std::move(levelData)),
      levelOrdinal(levelOrdinal),
      variations(settings.solverGameplayVariations),
      runs(std::max(settings.numberOfRepetitions, 0) * variations.size()) {
  for (const auto& variation : variations) converted.push_back(ConvertForSolver(*level, levelOrdinal, variation));
  // Leaves ownSeeds empty, by which Play knows to keep the seed of the converted level.
  if (level->Seed() || Settings::Simulator().ForcedSeedForLevels() != 0) return;
  for (int32_t i = 0; i < settings.numberOfRepetitions; ++i) ownSeeds.push_back(seeds.Next());
}

bool MultiRunLevelSolver::Play(size_t game) {
  const levels::SolverGameplayVariation& variation = variations[game % variations.size()];
  // A copy, because other threads may be using the same converted level while this game sets its
  // seed.
  rules::DuvedodozLevelData deal = converted[game % variations.size()];
  // The variations of a repetition share its seed, so that they can be compared: with 3 of them,
  // games 6, 7 and 8 take seed 2.
  if (!ownSeeds.empty()) deal.Seed = ownSeeds[game / variations.size()];
  // Kept for the error text, as the deal itself is moved away.
  const int32_t seed = deal.Seed;
  try {
    LevelSolver solver(level->Name, std::move(deal), levelOrdinal, variation);
    FairlyGoodSolverAI ai(variation.useHoldSlot, variation.allowedEndGamePurchases, variation.boosterBehaviour, true);
    solver.Start();
    solver.Solve(ai);
    runs[game] = solver.Run();
  } catch (const std::exception& error) {
    framework::ConsoleLog::Error(
        fmt::format("Solver error (continuing): level {} \"{}\" cannot be dealt with seed {}: {}", levelOrdinal,
                    level->Name, seed, error.what()));
    // Fills the slot after an error, so that it can be read below and the failure reaches the
    // results.
    runs[game].emplace().PlayFailure = true;
  }
  return !runs[game]->PlayFailure;
}

VariationResults MultiRunLevelSolver::Results() const {
  VariationResults results;
  for (size_t variation = 0; variation < variations.size(); ++variation) {
    std::vector<SolverRun> played;
    for (size_t game = variation; game < runs.size(); game += variations.size()) {
      // Slots stay empty when the batch was stopped early. Failed games are passed on.
      if (runs[game]) played.push_back(*runs[game]);
    }
    results.emplace_back(played, level->Name, levelOrdinal, variations[variation].label);
  }
  return results;
}

bool MultiRunLevelSolver::WasWonWithoutPurchase() const {
  return std::ranges::any_of(runs, [](const auto& run) { return run && run->Won && run->StatsEGPs == 0; });
}

std::string MultiRunLevelSolver::ToString() const {
  return fmt::format("Number of Repetitions = {}\nVariations = {}\nLevel Name = {}\nLevel Ordinal = {}\n",
                     variations.empty() ? 0 : runs.size() / variations.size(), variations.size(), level->Name,
                     levelOrdinal);
}

std::string MultiRunLevelSolver::ToStringWithResults() const {
  return "\n" + ResultFormatter::AsString(Results(), LevelSolverResults::ShortVersion());
}

std::vector<std::vector<std::pair<std::string, std::string>>> MultiRunLevelSolver::GetReflectionDataDefinition() const {
  std::vector<std::vector<std::pair<std::string, std::string>>> listings;
  for (const LevelSolverResults& results : Results()) {
    listings.push_back(ResultFormatter::GetDataTuple(results, LevelSolverResults::ShortVersion()));
  }
  return listings;
}

}  // namespace devtools
