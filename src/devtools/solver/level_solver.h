#pragma once

#include <string>

#include "devtools/solver/solver_run.h"
#include "devtools/solver/value_tracker.h"
#include "economy/inventory/cache_service.h"
#include "economy/inventory/in_memory_inventory.h"
#include "economy/inventory/transaction_contexts.h"
#include "levels/data/level_data.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace devtools {

// The level as a variation plays it: with its boosters and its change of the stock pile.
rules::DuvedodozLevelData ConvertForSolver(levels::LevelData level, int32_t levelOrdinal,
                                           const levels::SolverGameplayVariation& variation);

// One game with a simulator, an inventory and an event bus of its own, so that many can be played side by side.
class LevelSolver {
 public:
  static constexpr int maxUserActions = 200;

  LevelSolver(std::string levelName, rules::DuvedodozLevelData level, int32_t levelOrdinal,
              const levels::SolverGameplayVariation& variation);

  // Deals and turns the first card, without the boosters.
  void Start();
  // Plays until the game is won or no move is left. An error is logged with the whole position, and answers false.
  bool Solve(ILevelSolverAI& ai);

  const SolverRun& Run() const { return run; }
  rules::DuvedodozSimulator& Simulator() { return simulator; }

 private:
  void ListenToStreaks();
  void Play(ILevelSolverAI& ai);
  void Summarize();
  std::string FailureReport(const ILevelSolverAI& ai) const;

  std::string levelName;
  levels::BoosterBehaviour boosterBehaviour;
  framework::EventBus eventBus;
  economy::CacheService cache{eventBus};
  economy::InMemoryInventoryService inventory;
  economy::TransactionContextProviderMock transactionContexts;
  rules::DuvedodozSimulator simulator;
  SolverRun run;
  // One input for each step that didn't win.
  ValueTracker faceUpRegularCards;
  int streakCards = 0;
};

}  // namespace devtools
