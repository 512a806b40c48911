/*
 * Folds the runs of one level and variation into a single row of figures, and ties each member to
 * its column title. The constructor first folds all runs, then copies them into won and lost ones,
 * because some figures are averaged over one side only. One helper takes every mean, from a member
 * or from a function of the run, so a flag yields a share from 0 to 1 and is multiplied by 100
 * where a percentage is wanted.
 */
#include "devtools/solver/solver_results.h"

#include <algorithm>
#include <functional>

#include "base/type.h"

namespace devtools {
namespace {

// The runs must not be empty, or 0 / 0 gives NaN; the callers check this. The figure is a member
// pointer or a function, and a bool counts as 0 or 1: three wins in four runs give 0.75. Summing
// in double keeps small addends from being lost in a large total.
template <class Figure>
float Mean(std::span<const SolverRun> runs, Figure figure) {
  double sum = 0;
  for (const SolverRun& run : runs) sum += static_cast<double>(std::invoke(figure, run));
  return static_cast<float>(sum) / static_cast<float>(runs.size());
}

double ShareOfCardsLeft(const SolverRun& run) {
  // A level without tableau cards would divide by zero. Otherwise 3 cards left of 12 give 0.25,
  // and the cast keeps the division from being cut to an integer.
  if (run.InitialTableauCardCount == 0) return 0;
  return static_cast<double>(run.StatsCardsLeftOnTableauWhenLosing) / run.InitialTableauCardCount;
}

}  // namespace

DESCRIBE(LevelSolverResults) {
  type.FIELD(LevelOrdinal, {"Level Ordinal"});
  type.FIELD(LevelName, {"Level Name"});
  type.FIELD(SolverVariationLabel, {"Solver Variation"});
  type.FIELD(SolveFailures, {"Solve failures"});
  type.FIELD(InitialStockpileSize, {"Stockpile"});
  type.FIELD(InitialTableauCardCount, {"Tableau Cards"});
  type.FIELD(InitialFaceUpCards, {"Initial Face Ups"});
  type.FIELD(AverageSolveTimeMilliseconds, {"Solve time (ms) [AVG]"});
  type.FIELD(WinRate, {"Win Rate"});
  type.FIELD(AverageRemainingCardsInStockpile, {"Remaining Cards In Stockpile [AVG]"});
  type.FIELD(AverageHoldsPlayed, {"Holds Played [AVG]"});
  type.FIELD(AverageInitialDraws, {"Initial Draws [AVG]"});
  type.FIELD(AverageEndGameCoinBalance, {"End-game coin balance [AVG]"});
  type.FIELD(AverageWinningCoinsEarned, {"Winning Coins Earned [AVG]"});
  type.FIELD(AverageLosingCoinsEarned, {"Losing Coins Earned [AVG]"});
  type.FIELD(AverageRedCardsCollected, {"Red Cards Collected [AVG]"});
  type.FIELD(AverageBlackCardsCollected, {"Black Cards Collected [AVG]"});
  type.FIELD(AverageStarsEarned, {"Stars Earned [AVG]"});
  type.FIELD(AverageNoLuckDraws, {"No Luck Draws [AVG]"});
  type.FIELD(AverageLongestChainOfNoLuckDraws, {"Longest Chain of no Luck Draws [AVG]"});
  type.FIELD(AverageAchievedStreaks, {"Achieved Streaks [AVG]"});
  type.FIELD(AverageStreaksMissedByOne, {"Streaks Missed By One [AVG]"});
  type.FIELD(AverageTotalUserActionsPerLevel, {"Total User Actions Per Level [AVG]"});
  type.FIELD(AverageFaceUpCardsDuringRound, {"Average Face Up Cards During Round [AVG]"});
  type.FIELD(AverageEGPs, {"EGPs [AVG]"});
  type.FIELD(MaxEGPs, {"EGPs [MAX]"});
  type.FIELD(AveragePercentCardsLeftOnTableauWhenLosing, {"Percentage Cards Left On Tableau When Losing [%]"});
  type.FIELD(AverageCardsLeftOnTableauWhenLosing, {"Cards Left On Tableau When Losing [AVG]"});
  type.FIELD(PercentThreeCardsLeftOnTableauWhenLosing, {"Three (<=3) Cards Left On Tableau When Losing [%]"});
  type.FIELD(PercentOneCardLeftOnTableauWhenLosing, {"One Card Left On Tableau When Losing [%]"});
  type.FIELD(PercentFinishesOnLastStockpileCard, {"Finished On Last Stockpile Card [%]"});
}

// These are member names, not column titles. As they are plain strings, the compiler won't notice
// when a member is renamed and its entry here is not.
std::vector<std::string_view> LevelSolverResults::ShortVersion() {
  return {"SolveFailures",
          "WinRate",
          "AverageAchievedStreaks",
          "AverageFaceUpCardsDuringRound",
          "PercentOneCardLeftOnTableauWhenLosing",
          "AverageRemainingCardsInStockpile",
          "PercentFinishesOnLastStockpileCard",
          "PercentThreeCardsLeftOnTableauWhenLosing"};
}

LevelSolverResults::LevelSolverResults(std::span<const SolverRun> runs, std::string levelName, int32_t levelOrdinal,
                                       std::string label)
    : LevelOrdinal(levelOrdinal), LevelName(std::move(levelName)), SolverVariationLabel(std::move(label)) {
  // Without runs every figure keeps its default of 0, even the two coin averages. The folding
  // below needs at least one run, for front() and max as well as for the means.
  if (runs.empty()) return;
  FoldAllRuns(runs);
  std::vector<SolverRun> won;
  std::vector<SolverRun> lost;
  // The condition yields one of the two vectors by reference, so the copy of the run lands in the
  // real one.
  for (const SolverRun& run : runs) (run.Won ? won : lost).push_back(run);
  AverageWinningCoinsEarned = won.empty() ? -1 : Mean(won, &SolverRun::StatsWinningCoinsEarned);
  AverageLosingCoinsEarned = lost.empty() ? -1 : Mean(lost, &SolverRun::StatsLosingCoinsEarned);
  // When every game was won, the figures about cards left stay at 0, which here means that there
  // was nothing to average.
  if (!lost.empty()) FoldLostRuns(lost);
}

void LevelSolverResults::FoldAllRuns(std::span<const SolverRun> runs) {
  // The starting sizes come from the first run alone, which relies on all runs having been dealt
  // from the same level and variation.
  InitialStockpileSize = runs.front().InitialStockpileSize;
  InitialFaceUpCards = runs.front().InitialFaceUpCards;
  InitialTableauCardCount = runs.front().InitialTableauCardCount;
  SolveFailures = static_cast<int32_t>(std::ranges::count_if(runs, &SolverRun::PlayFailure));
  // The projection compares runs by their purchases, but max returns the whole run, so the member
  // is read from it once more.
  MaxEGPs = std::ranges::max(runs, {}, &SolverRun::StatsEGPs).StatsEGPs;
  AverageSolveTimeMilliseconds = Mean(runs, &SolverRun::SolveTimeMilliseconds);
  WinRate = Mean(runs, &SolverRun::Won);
  AverageRemainingCardsInStockpile = Mean(runs, &SolverRun::RemainingCardsInStockpile);
  AverageHoldsPlayed = Mean(runs, &SolverRun::HoldsPlayed);
  AverageInitialDraws = Mean(runs, &SolverRun::StatsInitialDraws);
  AverageEndGameCoinBalance = Mean(runs, &SolverRun::StatsEndGameCoinBalance);
  AverageRedCardsCollected = Mean(runs, &SolverRun::StatsRedCardsCollected);
  AverageBlackCardsCollected = Mean(runs, &SolverRun::StatsBlackCardsCollected);
  AverageStarsEarned = Mean(runs, &SolverRun::StarsEarned);
  AverageNoLuckDraws = Mean(runs, &SolverRun::StatsNoLuckDraws);
  AverageLongestChainOfNoLuckDraws = Mean(runs, &SolverRun::StatsLongestChainOfNoLuckDraws);
  AverageAchievedStreaks = Mean(runs, &SolverRun::StatsStreaksCompleted);
  AverageStreaksMissedByOne = Mean(runs, &SolverRun::StatsStreaksMissedByOne);
  AverageTotalUserActionsPerLevel = Mean(runs, &SolverRun::StatsUserActions);
  AverageFaceUpCardsDuringRound = Mean(runs, &SolverRun::StatsAverageFaceUpCardsDuringRound);
  AverageEGPs = Mean(runs, &SolverRun::StatsEGPs);
  PercentFinishesOnLastStockpileCard = 100 * Mean(runs, &SolverRun::StatsFinishesOnLastStockpileCard);
}

void LevelSolverResults::FoldLostRuns(std::span<const SolverRun> lost) {
  // The share is taken for each run and then averaged: 3 and 6 cards left of 12 give 100 * (0.25 +
  // 0.5) / 2 = 37.5.
  AveragePercentCardsLeftOnTableauWhenLosing = 100 * Mean(lost, ShareOfCardsLeft);
  AverageCardsLeftOnTableauWhenLosing = Mean(lost, &SolverRun::StatsCardsLeftOnTableauWhenLosing);
  // These percentages are of the lost games, not of all: with 20 games, 8 of them lost and 2 of
  // those flagged, the result is 25 and not 10.
  PercentThreeCardsLeftOnTableauWhenLosing = 100 * Mean(lost, &SolverRun::StatsThreeCardsLeftOnTableauWhenLosing);
  PercentOneCardLeftOnTableauWhenLosing = 100 * Mean(lost, &SolverRun::StatsOneCardLeftOnTableauWhenLosing);
}

}  // namespace devtools
