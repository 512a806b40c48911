#pragma once

#include "rules/cards/card.h"

namespace rules {

// Takes any card that has a rank or a colour, and is used up by it.
class Wildcard final : public ICard {
 public:
  static constexpr CardTypes types{CardType::WildCard};

  Wildcard(CardId id, bool userInventoryCard) : ICard(id, CardType::WildCard), userInventoryCard(userInventoryCard) {}

  // Whether using it costs the player an item.
  bool UserInventoryCard() const { return userInventoryCard; }

 private:
  bool userInventoryCard;
};

}  // namespace rules
