/*
 * Names in one place the services that have to be there before a feature works with the player's
 * data.
 */
#include "kit/waits.h"

#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "economy/payments/payment_service.h"
#include "engine_support/coroutines/waits.h"
#include "player_data/experiments/ab_test_service.h"
#include "player_data/remote/settings_service.h"
#include "player_data/sync/player_data_sync_service.h"

namespace kit {

base::Routine WaitForThePlayer() {
  using namespace economy;
  using namespace player_data;
  // This is no coroutine itself but passes on the routine that it gets. A caller can count only on
  // the services listed, so one that features come to need at their start belongs here.
  return engine_support::WaitForServices<PlayerDataSyncService, SettingsService, IABTestService, CatalogSettingsMerger,
                                         IInventoryService, IRewardsService, PaymentService,
                                         levels::ICurrentLevelProgressionService>();
}

}  // namespace kit
