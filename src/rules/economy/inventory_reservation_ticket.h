#pragma once

#include "rules/economy/inventory.h"

namespace rules {

// Holds part of a granted reward back from the balance that the player sees, so that a popup can count it in.
class InventoryReservationTicket {
 public:
  InventoryReservationTicket(IInventory& inventory, ItemType type, int64_t amount)
      : inventory(&inventory), type(type), amount(amount) {}

  ItemType Type() const { return type; }
  int64_t Amount() const { return amount; }
  void SetAmount(int64_t value) { amount = value; }

  void Release(int64_t amountToRelease);
  // Shows the item's whole real balance; the ticket's amount stays.
  void ReleaseAll();

 private:
  IInventory* inventory;
  ItemType type;
  int64_t amount;
};

}  // namespace rules
