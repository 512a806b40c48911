#pragma once

#include "rules/cards/regular_card.h"

namespace rules {

// Counts down a turn at a time while it is uncovered. Unless it is cleared first, it takes stock cards with it at 0.
class BombCard final : public RegularCardWithBlocker {
 public:
  static constexpr CardTypes types{CardType::BombCard};
  // The timer of a bomb in a mystery card lies below the maximum.
  static constexpr int timerRandMin = 3;
  static constexpr int timerRandMax = 6;
  static constexpr int numStockPileCardsToRemove = 3;

  BombCard(CardId id, RankAndSuit face, int timer)
      : RegularCardWithBlocker(id, CardType::BombCard, face), timer(timer), initialTimer(timer) {}

  int Timer() const { return timer; }
  bool IsTicking() const { return isTicking; }
  void SetTicking(bool value) { isTicking = value; }
  bool IsCleared() const { return isCleared; }
  void SetCleared(bool value) { isCleared = value; }

  bool IsBlockerActive() const override { return false; }
  void Trigger() override;
  void UndoTrigger() override;
  void Init(DuvedodozSimulator& simulator) override;
  std::string ToString() const override;

 private:
  int timer;
  int initialTimer;
  bool isTicking = false;
  bool isCleared = false;
};

}  // namespace rules
