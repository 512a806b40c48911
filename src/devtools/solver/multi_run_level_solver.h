#pragma once

#include <atomic>
#include <memory>
#include <optional>
#include <vector>

#include "base/random.h"
#include "devtools/solver/solver_results.h"
#include "levels/data/level_data.h"

namespace devtools {

// All the games of one level. Different games may be played at the same time.
class MultiRunLevelSolver {
 public:
  // Unless the level or the settings fix the seed, each repetition takes its own from `seeds`.
  MultiRunLevelSolver(std::shared_ptr<const levels::LevelData> level, int32_t levelOrdinal,
                      const levels::SolverSettings& settings, base::IRandom& seeds);

  size_t GameCount() const { return runs.size(); }
  // False when the game could not be dealt or played, which is logged.
  bool Play(size_t game);
  // True for exactly one call: that after the level's last game.
  bool CountOff() { return ++gamesDone == runs.size(); }

  // Of the games that were played.
  VariationResults Results() const;
  // In any variation.
  bool WasWonWithoutPurchase() const;
  const levels::LevelData& LevelData() const { return *level; }
  std::string ToString() const;
  // The short listing of each variation, as a text and as titles with their values.
  std::string ToStringWithResults() const;
  std::vector<std::vector<std::pair<std::string, std::string>>> GetReflectionDataDefinition() const;

 private:
  std::shared_ptr<const levels::LevelData> level;
  int32_t levelOrdinal;
  std::vector<levels::SolverGameplayVariation> variations;
  // One for each variation.
  std::vector<rules::DuvedodozLevelData> converted;
  // One for each repetition; none when the seed is fixed.
  std::vector<int32_t> ownSeeds;
  // The variations take turns.
  std::vector<std::optional<SolverRun>> runs;
  std::atomic<size_t> gamesDone = 0;
};

}  // namespace devtools
