/*
 * Counts the liquorice layers left on a card: Trigger takes one off, UndoTrigger puts it back, and
 * the blocker is active until none is left.
 */
#pragma once

#include "base/errors.h"
#include "rules/cards/regular_card.h"

namespace rules {

// A card under one or two layers of liquorice. Each play on it peels one off.
class LiquoriceBlockerCard final : public RegularCardWithBlocker {
 public:
  static constexpr CardTypes types{CardType::LiquoriceCard};
  static constexpr int maxLiquoriceLevels = 2;

  // Only exactly 2 gives two layers; 0, 3 or a negative number gives one.
  LiquoriceBlockerCard(CardId id, RankAndSuit face, int levels)
      : RegularCardWithBlocker(id, CardType::LiquoriceCard, face),
        remainingLevels(levels == maxLiquoriceLevels ? levels : 1) {}

  int RemainingLevels() const { return remainingLevels; }

  bool IsBlockerActive() const override { return remainingLevels > 0; }
  void Trigger() override {
    // Throws before counting down, so the count never drops below zero here.
    if (!IsBlockerActive()) throw base::InvalidOperationError(ToString() + " has no liquorice left");
    --remainingLevels;
  }
  void UndoTrigger() override { ++remainingLevels; }
  // Asks RegularCard directly, passing over RegularCardWithBlocker, so that a card can be played
  // while liquorice remains.
  bool CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot, CardRef lastDiscardedCard) const override {
    return RegularCard::CanBeActivated(tableau, holdSlot, lastDiscardedCard);
  }
  std::string ToString() const override { return "LiquoriceCard(" + IdAndFace() + ")"; }

 private:
  int remainingLevels;
};

}  // namespace rules
