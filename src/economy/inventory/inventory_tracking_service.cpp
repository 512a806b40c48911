/*
 * Sends one event per start with the player's balances, the build version and the level. It waits
 * for the inventory and the level progression, then asks for a sync and reports when that ends,
 * whatever its result.
 */
#include "economy/inventory/inventory_tracking_service.h"

#include <fmt/core.h>

#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "engine_support/coroutines/waits.h"
#include "telemetry/generic_tracking.h"

namespace economy {
namespace {

// Gives pairs of item number and balance in the order of the list, in the form "{number:
// balance,number: balance}".
std::string InventoryText() {
  using enum rules::ItemType;
  std::vector<std::string> balances;
  for (const auto item : {Lightning, Coins, WildCard, ExtraCards, Undo, Stars, FreeEntry, UfoPreGameBooster,
                          ColorBombPreGameBooster, Lollipop, Plus2PreGameBooster}) {
    const uint32_t balance = Services::Inventory().GetItem(item)->RealBalance();
    balances.push_back(fmt::format("{}: {}", static_cast<int32_t>(item), balance));
  }
  return "{" + base::Join(balances, ",") + "}";
}

}  // namespace

base::Routine InventoryTrackingService::Initialize() {
  co_yield engine_support::WaitForServices<IInventoryService, levels::ICurrentLevelProgressionService>();
  isInitialized = true;
  // Subscribed before the sync is asked for, since an inventory may finish it within the call.
  firstSync = Services::Inventory().ServerSyncCompleted.Subscribe([this](auto) { OnServerSyncCompleted(); });
  Services::Inventory().SyncServerInventory();
}

void InventoryTrackingService::OnServerSyncCompleted() {
  // Ends the subscription, so later syncs send nothing.
  firstSync = {};
  telemetry::TrackGenericEvent(Services::Tracking(), "InventoryTracking", "appStart",
                               {"{2:'inventory', 3:'buildstring', 4:'progression'}", InventoryText(), OSTREL_VERSION,
                                Services::CurrentLevelProgression().LevelOrdinal()});
}

}  // namespace economy
