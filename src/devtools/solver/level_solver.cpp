/*
 * Plays one game from deal to result and gathers its figures in a SolverRun. ConvertForSolver
 * makes the level data for a variation, the constructor gives the simulator its surroundings,
 * Start deals, and Solve lets the AI move until it has won or stops. Start must come before Solve,
 * because the simulator is built without its Init. The streak listeners write into the same run
 * that the AI receives in its Init, and Solve adds the closing figures.
 */
#include "devtools/solver/level_solver.h"

#include <fmt/core.h>

#include <chrono>

#include "levels/level_converter.h"
#include "player_data/settings/features/on_fire_settings.h"
#include "player_data/settings/simulator_settings.h"
#include "rules/events/reward_events.h"

namespace devtools {
namespace {

// Puts a line break before a card only once there is text, so an empty pile gives an empty text
// and the last line has no break after it.
template <class Cards>
std::string Lines(const Cards& cards) {
  std::string text;
  for (const rules::CardPtr& card : cards) text += (text.empty() ? "" : "\n") + rules::TextOf(card);
  return text;
}

// Uses the search as a loop: the predicate counts and then answers false, so no card is taken as
// found and the search goes on to the next.
int32_t CountRegularCardsOnTop(const rules::Tableau& tableau) {
  int32_t count = 0;
  tableau.FindOnTop([&count](const rules::CardPtr& card) {
    count += rules::Is<rules::IRegularCard>(card);
    return false;
  });
  return count;
}

// Leaves out the types that the rules don't ask for, so it can answer less than the number of
// cards still lying there.
int32_t CountCardsToClear(const rules::Tableau& tableau) {
  return static_cast<int32_t>(std::ranges::count_if(tableau.GetRemainingCards(), [](const rules::CardPtr& card) {
    return !rules::DoesNotNeedToBeClearedForTheWin(card->Type());
  }));
}

}  // namespace

rules::DuvedodozLevelData ConvertForSolver(levels::LevelData level, int32_t levelOrdinal,
                                           const levels::SolverGameplayVariation& variation) {
  // Replaces the options instead of writing into the old ones, so that what the level brought
  // along is dropped and the boosters come from the variation alone.
  level.StartingGameOptions = std::make_shared<levels::StartingGameOptions>();
  if (variation.boosters) level.StartingGameOptions->Boosters = *variation.boosters;
  // Must follow the assignment above, which would overwrite these boosters. They are added to
  // those of the variation; stage 0 adds none.
  if (variation.onFireStage > 0) {
    for (const rules::InventoryItem& booster : Settings::OnFire().GetBoostersForStage(variation.onFireStage)) {
      level.StartingGameOptions->AddBooster(booster.Type, booster.Amount);
    }
  }
  return levels::LevelConverter::Convert(level, Settings::Simulator().Shared(), levelOrdinal,
                                         variation.stockpileChange);
}

// The members are built in the order of their declaration, so the bus, cache, inventory and
// transaction contexts exist before the simulator that is given them, and are destroyed after it.
LevelSolver::LevelSolver(std::string levelName, rules::DuvedodozLevelData level, int32_t levelOrdinal,
                         const levels::SolverGameplayVariation& variation)
    : levelName(std::move(levelName)),
      boosterBehaviour(variation.boosterBehaviour),
      inventory(variation.walletAllowsDebt),
      simulator(std::move(level), {.eventBus = eventBus,
                                   .cache = cache,
                                   .inventory = inventory,
                                   .transactionContextProvider = transactionContexts,
                                   .levelOrdinal = levelOrdinal,
                                   .reportsMissedOpportunities = false,
                                   .performInit = false}) {}

// Subscribes between Init and StartGame, so that streaks count from the first turned card on.
void LevelSolver::Start() {
  simulator.Init();
  ListenToStreaks();
  simulator.StartGame(false);
}

void LevelSolver::ListenToStreaks() {
  simulator.EventBus().Subscribe<rules::StreakCompletedEvent>([this](const auto&) { ++run.StatsStreaksCompleted; });
  simulator.EventBus().Subscribe<rules::StreakChangedEvent>([this](const rules::StreakChangedEvent& streak) {
    // Compares with the count from the event before. With a streak length of 6 and 5 cards
    // gathered, an event without cards counts as missed by one; with 4 cards it doesn't.
    if (streak.CurrentStreakCards.empty() && streakCards == streak.CurrentStreakLength - 1)
      ++run.StatsStreaksMissedByOne;
    // Stays behind the check, since the event of a broken streak brings no cards and the check
    // needs the earlier count.
    streakCards = static_cast<int>(streak.CurrentStreakCards.size());
  });
}

bool LevelSolver::Solve(ILevelSolverAI& ai) {
  ai.Init(simulator, run);
  run.InitialStockpileSize = simulator.StockPile().Count();
  run.InitialFaceUpCards = static_cast<int32_t>(simulator.Tableau().GetCardsOnTop().size());
  run.InitialTableauCardCount = simulator.Tableau().Count();
  const auto start = std::chrono::steady_clock::now();
  // Comes after the opening figures are read, so that they describe the deal as it was before the
  // boosters.
  if (boosterBehaviour == levels::BoosterBehaviour::ActivateAtStart) simulator.ActivatePreGameBoosters();
  try {
    Play(ai);
    Summarize();
    // Dividing two durations gives a plain number; part of a millisecond is cut off.
    run.SolveTimeMilliseconds = (std::chrono::steady_clock::now() - start) / std::chrono::milliseconds(1);
  } catch (const std::exception&) {
    // When Play throws, the figures of Summarize and the time are skipped, but the lines below
    // still describe the position in which the game broke off.
    run.PlayFailure = true;
    framework::ConsoleLog::Error(FailureReport(ai));
  }
  run.Won = simulator.State() == rules::SimulatorState::Won;
  run.RemainingCardsInStockpile = simulator.StockPile().Count();
  run.HoldsPlayed = simulator.NumberOfTimesHoldUsed();
  run.StarsEarned = simulator.RewardStars();
  return !run.PlayFailure;
}

// A winning action ends the loop before it is tracked. The 200th action may therefore still win,
// but if it doesn't, the count reaches 200 and the game fails instead of running on forever.
void LevelSolver::Play(ILevelSolverAI& ai) {
  while (ai.TryPlayAnAction() && simulator.State() != rules::SimulatorState::Won) {
    faceUpRegularCards.Track(CountRegularCardsOnTop(simulator.Tableau()));
    if (faceUpRegularCards.Count() == maxUserActions) {
      throw base::InvalidOperationError(fmt::format("Max user actions ({}) exceeded.", maxUserActions));
    }
  }
}

void LevelSolver::Summarize() {
  // The rules pay into the level's cache. What a bonus level has collected is paid only for a win.
  const bool isWon = simulator.State() == rules::SimulatorState::Won;
  const int64_t coins = cache.GetCache(rules::CurrencyType::Coins).Amount() + (isWon ? simulator.RewardCoins() : 0);
  // Without the winning action: a game won by its 30th gives 29 here.
  run.StatsUserActions = faceUpRegularCards.Count();
  run.StatsAverageFaceUpCardsDuringRound = static_cast<float>(faceUpRegularCards.Mean());
  run.StatsEndGameCoinBalance = static_cast<float>(coins);
  if (isWon) {
    run.StatsFinishesOnLastStockpileCard = simulator.StockPile().IsEmpty();
    run.StatsWinningCoinsEarned = static_cast<int32_t>(coins);
    return;
  }
  const int32_t cardsLeft = CountCardsToClear(simulator.Tableau());
  run.StatsCardsLeftOnTableauWhenLosing = cardsLeft;
  run.StatsOneCardLeftOnTableauWhenLosing = cardsLeft == 1;
  // One card left sets this flag and the one above, two or three set only this one, and none sets
  // neither.
  run.StatsThreeCardsLeftOnTableauWhenLosing = cardsLeft >= 1 && cardsLeft <= 3;
  run.StatsLosingCoinsEarned = static_cast<int32_t>(coins);
}

// Call it only inside a catch block, because std::current_exception has nothing to give elsewhere.
std::string LevelSolver::FailureReport(const ILevelSolverAI& ai) const {
  return fmt::format(
      "Error solving Solver for level {}. Reason was:{}\nSeed: {}\nStockpile count: {}\nHold slot: \n{}\n"
      "Tableau top: \n{}\nDiscard: \n{}\nActions done before failing: \n{}",
      levelName, base::FullText(std::current_exception()), simulator.LevelData().Seed, simulator.StockPile().Count(),
      rules::TextOf(simulator.HoldSlot().CurrentlyHeldCard()), Lines(simulator.Tableau().GetCardsOnTop()),
      Lines(simulator.DiscardPile()), ai.PrintActions(20));
}

}  // namespace devtools
