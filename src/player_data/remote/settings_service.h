#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "contracts/services.h"
#include "contracts/settings/root_settings.h"
#include "framework/context/game_service.h"
#include "framework/persistence/persisted.h"
#include "player_data/records/player_records.h"

namespace sdk {
class IIdentityProvider;
class IYstraService;
}  // namespace sdk

namespace player_data {

struct PluginConfigDto;

// A fresh list has been cached, whether in time for this run or not.
struct RemoteSettingsOverridesReceivedEvent {};
// A fresh list is in force.
struct RemoteSettingsOverridesAppliedEvent {};

// The settings of the running game. Once it is initialized, the game server's overrides have been written into the
// sections: this start's if they came in time, or else the last ones that came.
class SettingsService final : public contracts::VanillaSettingsService,
                              public framework::IGameService,
                              public virtual base::IDisposable {
 public:
  SettingsService(framework::IEventBus& eventBus, const sdk::IIdentityProvider& identity,
                  const sdk::IYstraService& ystra, framework::Persisted<PlayerSettingsCacheData> cache,
                  std::shared_ptr<contracts::RootSettings> root);

  // Fetches a feature's configuration and applies its first parameter whose key contains `configKey`, for this run
  // only. `onComplete` is called only if that worked.
  base::Routine TryToOverrideConfigByName(std::string configName, std::string configKey,
                                          std::function<void()> onComplete = {});
  // What was last applied under that name is applied again after every restart in place.
  void KeepConfigThroughRestarts(const std::string& configName);
  void ApplyLocalOverrides();
  // Does nothing the second time.
  void FinishInitialization(const std::vector<std::string>& overrides);

  bool IsInitialized() const override { return initialization.IsDone(); }
  base::Routine Initialize() override;
  void Dispose() override { fetching.Dispose(); }

 private:
  base::Routine FetchOverrides();
  void FinishWithCachedOverrides();
  void ApplyConfig(const std::string& configName, const PluginConfigDto& config, const std::string& configKey,
                   const std::function<void()>& onComplete);
  bool TryToApplyOverrides(std::string_view json);

  framework::IEventBus& eventBus;
  const sdk::IIdentityProvider& identity;
  const sdk::IYstraService& ystra;
  framework::Persisted<PlayerSettingsCacheData> cache;
  std::map<std::string, std::string> appliedConfigs;
  framework::Async<> initialization;
  base::Subscription fetching;
};

}  // namespace player_data

SERVICE_GETTER(SettingsService, player_data::SettingsService)
