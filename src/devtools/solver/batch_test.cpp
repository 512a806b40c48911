/*
 * Runs real solver batches on shipped levels and checks results that must hold whatever the
 * threads do: equal rows for one worker and eight, more wins with a larger stockpile, and named
 * levels or errors when something fails. Further tests feed hand-made runs to the formatter, swap
 * settings in the mock context and follow the progress messages. The batch tests share a fixture
 * whose settings each test adjusts before it loads levels or solves.
 */
#include <gmock/gmock.h>

#include "devtools/solver/batch_progress.h"
#include "devtools/solver/result_formatter.h"
#include "devtools/solver/win_rate_table.h"
#include "devtools/testing/mock_app_context.h"
#include "economy/testing/mock_scaled_coins_conversion_service.h"
#include "engine_support/testing/game_fixture.h"
#include "levels/progression/level_progression_settings.h"
#include "levels/testing/mock_services.h"

namespace devtools {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The services and the raised level cap must be in place before a test loads levels. Twelve
// repetitions are the default that shows up as N=12 in the file name below.
struct SolverBatchTest : engine_support::GameTest {
  SolverBatchTest() {
    context.Add<economy::IScaledCoinsConversionService, economy::MockScaledCoinsConversionService>();
    levels::AddMockLevelServices(context);
    Settings::LevelProgression().progressionMaxLevel = INT32_MAX;
    settings.numberOfRepetitions = 12;
  }

  // Returns the batch itself, so that a test can still read its solvers once solving is done.
  std::unique_ptr<MultiLevelsSolver> Solve(const Levels& levels, unsigned workers, int32_t seed) const {
    auto batch = std::make_unique<MultiLevelsSolver>(settings, levels, MultiLevelsSolver::Options{workers, seed});
    batch->Solve();
    return batch;
  }

  // The solve time is measured and differs from run to run, so it is zeroed before rows are
  // compared. Only the first variation is covered, which suffices while the settings hold just
  // one.
  std::string RowsWithoutTimes(const Levels& levels, unsigned workers, int32_t seed) const {
    std::vector<VariationResults> rows;
    const auto batch = Solve(levels, workers, seed);
    for (const MultiRunLevelSolver& solver : batch->LevelSolvers()) {
      rows.push_back(solver.Results());
      rows.back().at(0).AverageSolveTimeMilliseconds = 0;
    }
    return ResultFormatter::ToCSV(rows, levels::OutputStructure::Default);
  }

  MultiLevelSolverSettings settings;
};

TEST_F(SolverBatchTest, EveryShippedLevelPlaysAlikeOnOneWorkerAndOnEight) {
  settings.numberOfRepetitions = 3;
  const Levels levels = settings.LoadLevelData();
  // Levels without a seed get their ordinal as one. The two runs below use different batch seeds,
  // 1 and 2, so their rows can agree only if neither that seed nor the number of workers affects a
  // seeded level.
  for (const auto& level : levels) level->SetSeed(level->Seed().value_or(level->currentLevelOrdinal));
  EXPECT_EQ(levels.size(), Settings::LevelProgression().allLevels.size());
  EXPECT_EQ(RowsWithoutTimes(levels, 1, 1), RowsWithoutTimes(levels, 8, 2));
}

TEST_F(SolverBatchTest, GamesOfOneInstantAreDealtApartAndMoreStockWinsMore) {
  settings.ordinalWhiteList = "20";
  settings.numberOfRepetitions = 40;
  // Both variations play the same level 40 times and differ, besides the label, only in the 15
  // added to the stockpile.
  settings.solverGameplayVariations = {{.label = "Few"}, {.label = "Many", .stockpileChange = 15}};
  settings.outputStructure = levels::OutputStructure::VariationsAsColumnsForOnFire;
  const auto batch = Solve(settings.LoadLevelData(), 4, 1);
  const VariationResults results = batch->LevelSolvers().at(0).Results();
  EXPECT_GT(results[0].WinRate, 0);
  EXPECT_GT(results[1].WinRate, results[0].WinRate);
  // The balance over the games has to lie between the earnings of lost and of won ones. Asking for
  // more than 0 also rules out the -1 that stands for no lost games.
  EXPECT_GT(results[0].AverageLosingCoinsEarned, 0);
  EXPECT_GT(results[0].AverageEndGameCoinBalance, results[0].AverageLosingCoinsEarned);
  EXPECT_GT(results[0].AverageWinningCoinsEarned, results[0].AverageEndGameCoinBalance);
  EXPECT_THAT(batch->ToCsv(),
              testing::StartsWith("Level Ordinal;Level Name;Solve failures;Stockpile-Few;Stockpile-Many;"
                                  "Win Rate-Few;Win Rate-Many;EGPs [AVG]-Few;EGPs [AVG]-Many;\n20;Grand Cake;0;"));
  EXPECT_THAT(batch->LevelSolvers().at(0).ToStringWithResults(),
              testing::StartsWith("\nVariation : Few\nSolve failures = 0\nWin Rate = 0."));
}

TEST_F(SolverBatchTest, ALevelThatCannotBeWonIsNamedAndAFailureCanAbort) {
  settings.ordinalWhiteList = "1,2";
  const Levels levels = settings.LoadLevelData();
  // A lock in place of the first tableau card makes the second level unwinnable. Only that level
  // may be named, so the first must have been won.
  levels[1]->Tableau[0].Definition = levels::CardDefinition::CreateLock();
  EXPECT_THAT(UnsoundLevels(*Solve(levels, 2, 1)),
              ElementsAre("Level 2 \"Two Cupcakes\" was never won without a purchase."));

  // The count of -1 makes the solver fail. With aborting switched on, the failure has to surface
  // both as an exception from Solve and as exactly one recorded error.
  settings.solverGameplayVariations[0].allowedEndGamePurchases = -1;
  settings.abortOnFirstSolverFailure = true;
  settings.threadedExecution = false;
  EXPECT_THROW(Solve(levels, 1, 1), base::Error);
  EXPECT_EQ(TakeErrors().size(), 1u);
}

// Stop comes before Solve here, so Solve must report false and no win may have been recorded.
TEST_F(SolverBatchTest, AStoppedBatchPlaysNoFurther) {
  MultiLevelsSolver batch(settings, settings.LoadLevelData(), {});
  batch.Stop();
  EXPECT_FALSE(batch.Solve());
  EXPECT_FALSE(batch.LevelSolvers().at(0).WasWonWithoutPurchase());
}

TEST_F(SolverBatchTest, TheSettingsChooseTheLevelsAndNameTheFile) {
  settings.startOrdinal = 3;
  settings.endOrdinal = 5;
  // The 9 lies outside the range of 3 to 5 and is dropped, while the line break separates numbers
  // just as a comma does.
  settings.ordinalWhiteList = "5,3\n9";
  const Levels levels = settings.LoadLevelData();
  ASSERT_EQ(levels.size(), 2u);
  EXPECT_EQ(levels[1]->currentLevelOrdinal, 5);
  EXPECT_EQ(settings.FileName(base::DateTime::Of(2024, 5, 1, 13, 45, 10)),
            "LevelSolverResults_2024-05-01T13-45-10_[3-5]_N=12_HS=True_CPS=D_BB=AAS_WAD_True_EGP=0.csv");
  settings.ordinalWhiteList = "five";
  EXPECT_THROW(settings.LoadLevelData(), base::FormatError);
}

// Two games are lost and one is won. The lost ones leave 3 of 30 and 1 of 20 cards, so the
// averages are (10% + 5%) / 2 = 7.50 and (3 + 1) / 2 = 2.00, and one of the two had a single card
// left, hence 50.00. Counting the won game would lower all three.
TEST(SolverResults, LosingFiguresComeFromTheLostGamesAlone) {
  std::vector<SolverRun> runs(3);
  runs[0].InitialTableauCardCount = 30;
  runs[0].StatsCardsLeftOnTableauWhenLosing = 3;
  runs[1].InitialTableauCardCount = 20;
  runs[1].StatsCardsLeftOnTableauWhenLosing = 1;
  runs[1].StatsOneCardLeftOnTableauWhenLosing = true;
  runs[2].Won = true;
  const std::string csv = ResultFormatter::ToCSV({{{runs, "Name", 4, "Default"}}}, levels::OutputStructure::Default);
  EXPECT_THAT(csv, HasSubstr("[%];\n4;Name;Default;0;0;30;0;0.00;0.33;"));
  EXPECT_THAT(csv, testing::EndsWith(";0;7.50;2.00;0.00;50.00;0.00;\n\n"));
  // Header and row each end in a semicolon, so both must have 31 columns.
  EXPECT_EQ(std::ranges::count(csv, ';'), 2 * 31);
  // The last run alone is a won game, and without lost games the average is -1, not 0.
  EXPECT_EQ(LevelSolverResults(std::span(runs).last(1), "", 0, "").AverageLosingCoinsEarned, -1);
}

TEST(SolverResults, ADumpNamesEveryMemberAndListsElements) {
  const levels::SolverGameplayVariation variation{.boosters = {{rules::ItemType::Undo, rules::ItemType::WildCard}}};
  const std::string dump = ResultFormatter::DumpObject(variation, "|");
  EXPECT_THAT(dump, testing::StartsWith("    label=Default|    cardPlayStrategy=Default|"));
  // Each element is followed by a comma and a blank, the last one included.
  EXPECT_THAT(dump, testing::EndsWith("    walletAllowsDebt=True|    onFireStage=0|    boosters=[Undo, WildCard, ]|"));
}

TEST(MockAppContext, LeavesARunningContextAloneAndLetsAToolReplaceSettings) {
  const auto context = MockAppContext::CreateIfNoOtherContextExists();
  ASSERT_TRUE(context);
  EXPECT_FALSE(MockAppContext::CreateIfNoOtherContextExists());

  const auto* shipped = &Settings::LevelProgression();
  const auto own = std::make_shared<levels::LevelProgressionSettings>();
  context->GetMockSettingsProvider().RegisterSettings(own);
  EXPECT_EQ(&Settings::LevelProgression(), own.get());
  // Clearing must bring back the very object that was there before, which is why addresses are
  // compared and not contents.
  context->GetMockSettingsProvider().ClearSettings();
  EXPECT_EQ(&Settings::LevelProgression(), shipped);
}

TEST(BatchProgress, EstimatesOnlyAfterATenth) {
  BatchProgress progress(40);
  progress.OnLevelCompleted(10);
  EXPECT_EQ(progress.OnLevelCompleted(20), "Solving: 2/40 levels (5%). Need 2 more for time estimate...");
  // This brings the intervals to 10, 1 and later 29 seconds, uneven enough for the last message to
  // say "(varying)".
  progress.OnLevelCompleted(21);
  EXPECT_EQ(progress.OnLevelCompleted(50), "Solving: 4/40 levels (10%). Est. remaining: 7m 30s (varying)");
}

}  // namespace
}  // namespace devtools
