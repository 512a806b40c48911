/*
 * Moves a held-back reward into the balance that is shown, in pieces counted against the ticket or
 * all at once.
 */
#include "rules/economy/inventory_reservation_ticket.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "base/numbers.h"

namespace rules {

void InventoryReservationTicket::Release(int64_t amountToRelease) {
  // With 5 left, releasing 5 empties the ticket, and releasing 6 throws before anything has
  // changed.
  if (amountToRelease > amount) {
    throw base::Error(
        fmt::format("InventoryReservationTicket: Trying to release {} from ticket with only {} available. ItemType {}",
                    amountToRelease, amount, base::TextOf(type)));
  }
  const auto delta = base::Narrow<int32_t>(amountToRelease);
  amount -= amountToRelease;
  inventory->Item(type).VisualizedBalanceApplyDelta(delta);
}

void InventoryReservationTicket::ReleaseAll() {
  inventory->Item(type).SyncRealAndVisualizedBalance();
}

}  // namespace rules
