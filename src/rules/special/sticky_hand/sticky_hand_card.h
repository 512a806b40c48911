#pragma once

#include "rules/cards/regular_card.h"

namespace rules {

// When it is cleared, it takes a random uncovered card along, whatever that card's rank.
class StickyHandCard final : public RegularCard {
 public:
  static constexpr CardTypes types{CardType::StickyHandCard};

  StickyHandCard(CardId id, RankAndSuit face) : RegularCard(id, CardType::StickyHandCard, face) {}

  static bool CanTrigger(CardRef card);

  bool IsUsed() const { return isUsed; }
  void SetIsUsed(bool value) { isUsed = value; }
  std::string ToString() const override { return "StickyHandCard(" + IdAndFace() + ")"; }

 private:
  bool isUsed = false;
};

}  // namespace rules
