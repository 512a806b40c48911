#pragma once

#include <string>

#include "base/task.h"
#include "contracts/settings.h"
#include "framework/async/async.h"

namespace devtools {

// Of the service that keeps the level designers' work. No address and no token ship.
struct LevelManagerSettings : virtual base::Object {
  static void Describe(base::Describing<LevelManagerSettings>& type);

  std::string BaseURL;
  std::string ProjectId;
  std::string authToken;
};

// Takes a square picture of a level a second after its scene has loaded, goes home, and sends the picture to the level
// manager. A failure is only logged.
base::Task<> GenerateAndUploadThumbnail(LevelManagerSettings settings, int32_t levelId, framework::IAsync<> sceneLoading);

}  // namespace devtools
