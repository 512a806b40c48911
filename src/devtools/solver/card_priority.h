#pragma once

#include "rules/cards/card.h"

namespace rules {
class DuvedodozSimulator;
}

namespace devtools {

// The card that a tableau card is played onto.
enum class PlayableCard { TopOfDiscard, SecondInDiscard, HoldSlot };

// Chooses among the cards that could be cleared.
class SolverPriorityLogic {
 public:
  static constexpr int LowestPriority = INT32_MAX;

  explicit SolverPriorityLogic(const rules::DuvedodozSimulator& simulator) : simulator(&simulator) {}

  // Once a step, so that all its choices see the same cards, even after a hold.
  void RefreshCardsOnTop();
  const rules::Cards& CardsOnTop() const { return cardsOnTop; }

  // The most urgent card that fits; among equals the first with the most slots under it. Null when none fits.
  rules::CardPtr FindPrioritisedCardToClear(const rules::Cards& cards, PlayableCard playableCard) const;
  // Lower is cleared first.
  int DecideClearingPriority(rules::CardRef card) const;

 private:
  rules::CardPtr CardOf(PlayableCard playableCard) const;
  bool CanClearAnyChocolateBlocker(rules::CardRef card) const;

  const rules::DuvedodozSimulator* simulator;
  rules::Cards cardsOnTop;
};

}  // namespace devtools
