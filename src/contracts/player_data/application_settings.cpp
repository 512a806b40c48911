/*
 * Adds both sections under their class names and describes their fields by name, which is how the
 * shipped JSON and the remote overrides reach them. A new field in the header has to be listed
 * here too before either can set it.
 */
#include "contracts/player_data/application_settings.h"

#include "base/type.h"

namespace player_data {

SETTINGS_SECTION(ApplicationSettings);
SETTINGS_SECTION(StartupSettings);

DESCRIBE(ApplicationSettings) {
  type.FIELD(ABTestRetryTimeInSeconds).FIELD(IdentityConnectRetryTime).FIELD(RemoteSettingsTimeoutInSeconds);
  type.FIELD(PurchaseTimeoutInSeconds).FIELD(WaitingForShopTimeoutInSeconds);
  type.FIELD(SendToBackendWorkerTimeoutInSeconds).FIELD(SendToBackendWorkerRetryBackoffInSeconds);
  type.FIELD(HapticsBusGainDb).FIELD(HapticsABTestEnabled);
  type.FIELD(BaseResourcesFolder).FIELD(BaseAddressableResourcesFolder).FIELD(LevelsFolder).FIELD(TestDataFolder);
  type.FIELD(storedFilesPrefix).FIELD(ShaderWarmupEnabled);
}

DESCRIBE(StartupSettings) {
  type.FIELD(startupScreen);
}

}  // namespace player_data
