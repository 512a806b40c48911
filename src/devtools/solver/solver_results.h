#pragma once

#include <span>
#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "devtools/solver/solver_run.h"

namespace devtools {

// The games of one level and variation, folded into figures. A game that failed counts as lost.
struct LevelSolverResults {
  // The members in the order of the columns, each with its title as its key.
  static void Describe(base::Describing<LevelSolverResults>& type);
  // The members of the short listing.
  static std::vector<std::string_view> ShortVersion();

  LevelSolverResults() = default;
  LevelSolverResults(std::span<const SolverRun> runs, std::string levelName, int32_t levelOrdinal, std::string label);

  float WinRateInPercents() const { return WinRate * 100; }

  int32_t LevelOrdinal = 0;
  std::string LevelName;
  std::string SolverVariationLabel;
  int32_t SolveFailures = 0;
  int32_t InitialStockpileSize = 0;
  int32_t InitialTableauCardCount = 0;
  int32_t InitialFaceUpCards = 0;
  float AverageSolveTimeMilliseconds = 0;
  // From 0 to 1.
  float WinRate = 0;
  float AverageRemainingCardsInStockpile = 0;
  float AverageHoldsPlayed = 0;
  float AverageInitialDraws = 0;
  float AverageEndGameCoinBalance = 0;
  // -1 when no game ended that way.
  float AverageWinningCoinsEarned = 0;
  float AverageLosingCoinsEarned = 0;
  float AverageRedCardsCollected = 0;
  float AverageBlackCardsCollected = 0;
  float AverageStarsEarned = 0;
  float AverageNoLuckDraws = 0;
  float AverageLongestChainOfNoLuckDraws = 0;
  float AverageAchievedStreaks = 0;
  float AverageStreaksMissedByOne = 0;
  float AverageTotalUserActionsPerLevel = 0;
  float AverageFaceUpCardsDuringRound = 0;
  float AverageEGPs = 0;
  int32_t MaxEGPs = 0;
  float AveragePercentCardsLeftOnTableauWhenLosing = 0;
  float AverageCardsLeftOnTableauWhenLosing = 0;
  float PercentThreeCardsLeftOnTableauWhenLosing = 0;
  float PercentOneCardLeftOnTableauWhenLosing = 0;
  float PercentFinishesOnLastStockpileCard = 0;

 private:
  void FoldAllRuns(std::span<const SolverRun> runs);
  void FoldLostRuns(std::span<const SolverRun> lost);
};

// One level's results, a variation each.
using VariationResults = std::vector<LevelSolverResults>;

}  // namespace devtools
