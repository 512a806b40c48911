/*
 * Ties a token's balance and the event's end to a home flow that queues the exchange when the
 * event is over and tokens remain.
 */
#include "features/shop/tokens/leftover_exchange.h"

#include "contracts/economy/inventory_service.h"

namespace shop {
namespace {

uint32_t BalanceOf(rules::ItemType token) {
  return Services::Inventory().Item(token).RealBalance();
}

}  // namespace

// The condition captures this, so the object must stay where it was built.
LeftoverExchange::LeftoverExchange(rules::ItemType token, economy::GameFeature feature, const bool& isEnabled,
                                   std::function<bool()> isEventOver, economy::Mark end)
    : token(token),
      isEnabled(isEnabled),
      flow(
          EventTokenReplacementFlow::Priority,
          [this, isEventOver = std::move(isEventOver)] { return isEventOver() && HasLeftovers(); },
          [token, feature, end = std::move(end)] {
            // Hands over a way to count, not a count, so tokens spent while the flow is queued
            // aren't paid for.
            return std::make_shared<EventTokenReplacementFlow>(
                token, feature, [token] { return BalanceOf(token); }, end);
          }) {}

bool LeftoverExchange::HasLeftovers() const {
  return isEnabled && BalanceOf(token) > 0;
}

}  // namespace shop
