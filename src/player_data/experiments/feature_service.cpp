/*
 * Links features with their experiments: it builds the experiment's name, passes an assigned case
 * to the feature's service and provides the waits that feature services begin with.
 */
#include "player_data/experiments/feature_service.h"

#include "contracts/economy/inventory_service.h"
#include "engine_support/coroutines/waits.h"
#include "framework/context/service_collection.h"
#include "player_data/experiments/ab_test_service.h"
#include "player_data/remote/settings_service.h"
#include "player_data/sync/player_data_sync_service.h"

namespace player_data {

using engine_support::WaitForServices;

// The collection registers each feature under this name, so it has to match the experiment's name
// in the assignments exactly.
std::string ToExperimentName(FeatureName feature) {
  return "Feature-" + base::TextOf(feature);
}

// These two have waited for the SDK and the identity themselves.
base::Routine IFeatureService::WaitForSettingsAndPlayerData() {
  return WaitForServices<PlayerDataSyncService, SettingsService>();
}

base::Routine IFeatureService::WaitForInventoryAndExperimentsToo() {
  return WaitForServices<PlayerDataSyncService, SettingsService, economy::IInventoryService, IABTestService>();
}

void FeatureAbTestExperiment::UpdateTestCase(uint32_t caseNum) {
  for (IFeatureService* service : Services::GetService<framework::IServiceCollection>().GetAll<IFeatureService>()) {
    // The number isn't interpreted here. The service casts it to its own enumeration, so case 1
    // becomes the state with the value 1.
    if (service->FeatureName() == feature) return service->NotifyFeatureStateChanged(static_cast<int32_t>(caseNum));
  }
}

}  // namespace player_data
