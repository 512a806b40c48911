#pragma once

#include "devtools/solver/solver_ai.h"

namespace devtools {

// All that is kept of one game that the solver has played.
struct SolverRun : LevelSolverStats {
  bool Won = false;
  bool PlayFailure = false;
  int64_t SolveTimeMilliseconds = 0;
  int32_t InitialStockpileSize = 0;
  int32_t InitialFaceUpCards = 0;
  int32_t InitialTableauCardCount = 0;
  int32_t RemainingCardsInStockpile = 0;
  int32_t HoldsPlayed = 0;
  int32_t StarsEarned = 0;
};

}  // namespace devtools
