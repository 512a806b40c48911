#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace rules {

class DuvedodozSimulator;
class HoldSlot;
class Tableau;

class IAddon;
class ICard;
class IRegularCard;

// What lies on the board is always a card.
using IMatObject = ICard;
// Cards are shared, because events that are held back outlive the simulator.
using CardPtr = std::shared_ptr<ICard>;
using Cards = std::vector<CardPtr>;
using RegularCardPtr = std::shared_ptr<IRegularCard>;

struct CardId {
  int32_t value = 0;

  auto operator<=>(const CardId&) const = default;
  std::string ToString() const { return "Id=" + std::to_string(value); }
};

}  // namespace rules
