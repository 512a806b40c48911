/*
 * Raises the purse to the starting balance when the first level starts, in place of a tutorial's
 * gift.
 */
#include "app/not_yet/tutorials.h"

#include "contracts/economy/inventory_service.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"

namespace app {
namespace {

// Tops the purse up to the starting balance.
void SeedCoins(int64_t gameRoundId) {
  const rules::Coins startingBalance{Settings::Economy().startingBalance};
  // Below it the balance is set, not added to: with a starting balance of 500, 200 becomes 500 and
  // 800 stays. Starting the first level again thus piles nothing up.
  if (Services::Inventory().GetCoinsRealBalance() >= startingBalance.Amount) return;
  Services::Inventory().SetBalance(startingBalance,
                                   economy::TransactionContext::For(economy::GameFeature::FreeCoinWidget)
                                       .FeatureDetails("SeededCoins")
                                       .GameRoundId(gameRoundId)
                                       .Build());
}

}  // namespace

NoTutorials::NoTutorials(framework::IEventBus& bus) {
  levelStarts = bus.Listen<session::GameStartEvent>([](const session::GameStartEvent& event) {
    if (event.LevelIndex == 0) SeedCoins(event.GameRoundId);
  });
}

}  // namespace app
