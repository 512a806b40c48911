#pragma once

#include "rules/cards/card.h"

namespace rules {

// Decides whether a level is won. The rules never call one lost: a stuck player may still buy cards.
class EndGameCondition {
 public:
  explicit EndGameCondition(DuvedodozSimulator& simulator) : simulator(simulator) {}

  void Check();
  // Also those that holding, or taking the held card back, would open.
  bool HavePossibleMoves() const;
  bool OnlyCardsThatDoesNotNeedToBeClearedForTheWin() const;

 private:
  // A bonus level ends, as won, when its rewards are collected or the player is stuck.
  bool IsBonusLevelOver() const;
  bool CanClearAnyCardOnto(CardRef lastDiscardedCard) const;

  DuvedodozSimulator& simulator;
};

}  // namespace rules
