#pragma once

#include <string>
#include <vector>

#include "framework/context/game_service.h"

namespace player_data {

class IAppStateDetectionService;
class PlayerDataService;

// Brings the saves of an older game up to date before anything is sent or fetched. A step that fails is not repeated.
class PlayerDataMigrationService final : public framework::IGameService {
 public:
  // After a change of version this sanitises the cached overrides at once, before the settings read them.
  PlayerDataMigrationService(PlayerDataService& service, const IAppStateDetectionService& appState);

  void DoMigrationIfNeeded();
  // For developers: the steps that keep the saves run once more. A release build takes no notice.
  static void ForceAtTheNextStart();

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  using Step = void (*)(PlayerDataService&);
  void MigrateData(int32_t from, Step step);
  void DoSanitizationAfterEachUpdate();

  PlayerDataService& service;
  bool isInitialized = false;
};

// Removes the overrides that point at an older version's downloadable content, and with them the stored catalog id.
void SanitizeCachedOverrides(std::vector<std::string>& overrides);

}  // namespace player_data
