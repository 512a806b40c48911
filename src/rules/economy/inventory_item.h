#pragma once

#include <cstdint>
#include <string>

#include "rules/economy/item_type.h"

namespace rules {

// So many of one kind of item.
struct InventoryItem {
  ItemType Type{};
  int64_t Amount = 0;

  InventoryItem WithIncreasedBalance(int64_t added) const { return {Type, Amount + added}; }
  InventoryItem WithDecreasedBalance(int64_t removed) const { return {Type, Amount - removed}; }
  InventoryItem WithBalance(int64_t newBalance) const { return {Type, newBalance}; }
  InventoryItem operator-() const { return {Type, -Amount}; }
  // Both must be of one type.
  InventoryItem operator+(const InventoryItem& other) const;
  bool operator==(const InventoryItem&) const = default;
  std::string ToString() const;
};

}  // namespace rules
