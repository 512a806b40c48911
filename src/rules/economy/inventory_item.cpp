/*
 * Adds and prints item amounts; a sum of two different types throws, since the result could carry
 * just one of them.
 */
#include "rules/economy/inventory_item.h"

#include <fmt/core.h>

#include "base/errors.h"

namespace rules {

InventoryItem InventoryItem::operator+(const InventoryItem& other) const {
  if (Type != other.Type) {
    throw base::InvalidOperationError(
        fmt::format("Cannot add {} and {}", base::TextOf(Type), base::TextOf(other.Type)));
  }
  return WithIncreasedBalance(other.Amount);
}

std::string InventoryItem::ToString() const {
  return fmt::format("{} {}", Amount, base::TextOf(Type));
}

}  // namespace rules
