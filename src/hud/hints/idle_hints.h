#pragma once

// When the player hesitates, the board points at a useful move. A hint ends with the next move.

#include <functional>

#include "board/mat/mat_part.h"
#include "rules/cards/card.h"

namespace hud {

// Fields: firstEpisodeHintDelay (for beginners), defaultHintDelay.
class IdleHint : public board::MatPart {
 public:
  static void Describe(base::Describing<IdleHint>& type);

  void Init(rules::DuvedodozSimulator& simulator) override;
  bool Active() const { return isActive && Enabled; }
  // For tutorials.
  virtual void SetActive(bool active) { isActive = active; }

  // Whether this level has hints.
  bool Enabled = false;

 protected:
  // From the first card on.
  virtual base::Routine Watch(float delay) = 0;

  // Until the delay has passed on a board that shows all that has happened, or a move is made, or `isOver` says so.
  base::Routine WaitForHesitation(float delay, std::function<bool()> isOver = {});
  // Until a move is made, or the hint is switched off, or `isOver` says so.
  base::Routine PointAt(rules::Cards cards, bool floating, std::function<bool()> isOver = {});
  bool IsLollipopActive() const;
  // By a lesson.
  bool IsLocked(board::CardMatLocation location) const;

  bool isActive = true;
  // Undos count too.
  int moves = 0;

 private:
  float firstEpisodeHintDelay = 1;
  float defaultHintDelay = 5;
  engine::RoutineHandle watching;
};

// Lights up the cards that can be cleared.
class TableauClearableCardsHint final : public IdleHint {
 public:
  // Ends the hint that is on display.
  void SkipHint() { ++skips; }

  bool IgnoreDelay = false;

 private:
  base::Routine Watch(float delay) override;

  int skips = 0;
};

// Lifts the keys, plus cards and their like that wait for a tap.
class SpecialCardsHint final : public IdleHint {
 private:
  base::Routine Watch(float delay) override;
};

// Lights up the stock when nothing else can be played.
class StockPileHint final : public IdleHint {
 public:
  void SetActive(bool active) override;

 private:
  base::Routine Watch(float delay) override;
  bool IsWanted() const;

  bool forceCheck = false;
};

// Waves the hold slot when holding a card would open a play. It does so in every level, until it is switched off.
class HoldSpotHint final : public IdleHint {
 private:
  base::Routine Watch(float delay) override;
};

// Gives hints to the early levels only.
class HintModuleController final : public board::ModuleController {
 public:
  void OnInitialized() override;
};

}  // namespace hud
