/*
 * Turns the results of a batch of level solvers into text for a person to read. Both public
 * functions walk the same solvers: one lays out rows and gathers win rates by difficulty for a
 * closing summary, the other adds up failures and collects complaints. Neither changes the batch.
 */
#include "devtools/solver/win_rate_table.h"

#include <fmt/core.h>

#include <algorithm>
#include <map>
#include <numeric>

namespace devtools {
namespace {

// The rates must not be empty, as there would be no lowest or highest and the mean would divide by
// zero. The caller keeps to this, because it creates a difficulty's entry only together with its
// first rate.
std::string RangeLine(levels::LevelDifficulty difficulty, const std::vector<float>& rates) {
  const auto [lowest, highest] = std::ranges::minmax(rates);
  const float mean = std::accumulate(rates.begin(), rates.end(), 0.0f) / static_cast<float>(rates.size());
  return fmt::format("{:<10}  {:>6}  {:>6.2f}  {:>4.2f}  {:>7.2f}\n", base::TextOf(difficulty), rates.size(), lowest,
                     mean, highest);
}

}  // namespace

std::string WinRateTable(const MultiLevelsSolver& batch) {
  std::string table = "Level  Name                  Difficulty  Cards  Stock   Won\n";
  // An ordered map, so the summary lists the difficulties by rising key, whatever the order of the
  // levels.
  std::map<levels::LevelDifficulty, std::vector<float>> ratesByDifficulty;
  for (const MultiRunLevelSolver& solver : batch.LevelSolvers()) {
    const levels::LevelData& level = solver.LevelData();
    const VariationResults variations = solver.Results();
    for (const LevelSolverResults& results : variations) {
      table +=
          fmt::format("{:>5}  {:<20}  {:<10}  {:>5}  {:>5}  {:.2f}{}{}\n", results.LevelOrdinal, level.Name,
                      base::TextOf(level.Difficulty), results.InitialTableauCardCount, results.InitialStockpileSize,
                      results.WinRate, variations.size() > 1 ? "  " + results.SolverVariationLabel : "",
                      level.Seed() ? "  (fixed seed)" : "");
    }
    // Comes after the rows are written, so such a level still shows in the table and is left out
    // of the summary alone.
    if (level.Seed() || level.Type == rules::LevelType::Bonus) continue;
    // Only the first variation counts, so a level weighs once in the mean however many variations
    // were solved.
    ratesByDifficulty[level.Difficulty].push_back(variations.at(0).WinRate);
  }
  table += "\nDifficulty  Levels  Lowest  Mean  Highest\n";
  for (const auto& [difficulty, rates] : ratesByDifficulty) table += RangeLine(difficulty, rates);
  return table;
}

std::vector<std::string> UnsoundLevels(const MultiLevelsSolver& batch) {
  std::vector<std::string> complaints;
  for (const MultiRunLevelSolver& solver : batch.LevelSolvers()) {
    const levels::LevelData& level = solver.LevelData();
    const std::string name = fmt::format("Level {} \"{}\"", level.currentLevelOrdinal, level.Name);
    // Summed over the variations of the level: 2 failures in one and 3 in another give a single
    // complaint about 5 games. The same level can get the second complaint too.
    int32_t failures = 0;
    for (const LevelSolverResults& results : solver.Results()) failures += results.SolveFailures;
    if (failures > 0) complaints.push_back(fmt::format("{} failed in {} games.", name, failures));
    if (!solver.WasWonWithoutPurchase()) complaints.push_back(name + " was never won without a purchase.");
  }
  return complaints;
}

}  // namespace devtools
