#pragma once

#include "rules/cards/card.h"

namespace rules {

// The hammer: it lies on the discard pile until the player has chosen a card for it to destroy.
class LollipopCard final : public ICard {
 public:
  static constexpr CardTypes types{CardType::LollipopCard};

  LollipopCard(CardId id, bool userInventoryCard)
      : ICard(id, CardType::LollipopCard), userInventoryCard(userInventoryCard) {}

  // Whether using it costs the player an item.
  bool UserInventoryCard() const { return userInventoryCard; }

 private:
  bool userInventoryCard;
};

}  // namespace rules
