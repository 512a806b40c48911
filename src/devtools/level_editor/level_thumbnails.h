#pragma once

#include <string>

#include "base/task.h"
#include "contracts/settings.h"
#include "framework/async/async.h"

namespace devtools {

// Of the service that keeps the level designers' work. No address and no token ship.
struct LevelManagerSettings : virtual base::Object {
  static void Describe(base::Describing<LevelManagerSettings>& type);

  std::string ApiURL() const { return BaseURL + "/secure/rpc/api"; }

  std::string BaseURL;
  std::string ProjectId;
  std::string CachedLevelId;
  std::string ZuPublicGatewayUrl;
  std::string ZuPrivateGatewayUrl;
  std::string DulmarGatewayUrl;
  std::string FerraskURL;
  int32_t ZuDefaultOutputGroup = 1004453;
  std::string MainCollectionId = "LIVE";
  int32_t ABTestId = 0;
  // Never stored: it is no field of the settings' file.
  std::string authToken;
};

// Takes a square picture of a level a second after its scene has loaded, goes home, and sends the picture to the level
// manager. A failure is only logged.
base::Task<> GenerateAndUploadThumbnail(LevelManagerSettings settings, int32_t levelId,
                                        framework::IAsync<> sceneLoading);

}  // namespace devtools
