#pragma once

#include "rules/special/plus/plus_card.h"

namespace rules {

// Once uncovered, it gives three cards and occupies the hold slot until a streak has worn it out.
class HoldSlotSquatterCard final : public PlusCard {
 public:
  static constexpr CardTypes types{CardType::HoldSlotSquatterCard};

  explicit HoldSlotSquatterCard(CardId id) : PlusCard(id, 3, CardType::HoldSlotSquatterCard) {}

  void Init(DuvedodozSimulator& simulator) override;
};

}  // namespace rules
