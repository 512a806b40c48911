#pragma once

#include "rules/cards/card.h"

namespace rules {

// Hits every uncovered card that it can. One that is drawn goes off at once.
class ColorBombCard final : public ICard {
 public:
  static constexpr CardTypes types{CardType::ColorBombCard};

  explicit ColorBombCard(CardId id) : ICard(id, CardType::ColorBombCard) {}

  static bool CanTrigger(CardRef card);
};

}  // namespace rules
