/*
 * Writes overrides into the settings without letting a slow server hold up the start beyond the
 * time limit. Initialize starts FetchOverrides as a routine of its own and waits beside it;
 * whichever is ready first finishes the initialization, and the other then changes nothing in the
 * settings. Server lists, local overrides and configurations fetched by name all pass through
 * TryToApplyOverrides. Of the two maps, appliedConfigs lives as long as the service, while
 * keptConfigs outlives it and is applied again by the next one.
 */
#include "player_data/remote/settings_service.h"

#include <algorithm>

#include "engine/core/loop.h"
#include "engine/platform/app.h"
#include "player_data/api/config_apis.h"
#include "player_data/saves/player_data_service.h"
#include "sdk/host/device_info_service.h"
#include "sdk/host/identity_provider.h"
#include "sdk/host/ystra_service.h"

namespace player_data {

using engine::App;
using framework::Log;

namespace {

// Each context loads the settings afresh, and these belong to the process.
std::map<std::string, std::string> keptConfigs;
const engine::ResetHook forget([] { keptConfigs.clear(); });

}  // namespace

SettingsService::SettingsService(framework::IEventBus& eventBus, const sdk::IIdentityProvider& identity,
                                 const sdk::IYstraService& ystra, framework::Persisted<PlayerSettingsCacheData> cache,
                                 std::shared_ptr<contracts::RootSettings> root)
    : VanillaSettingsService(std::move(root)), eventBus(eventBus), identity(identity), ystra(ystra), cache(cache) {}

base::Routine SettingsService::Initialize() {
  while (!ystra.IsInitialized()) co_yield base::nextFrame;
  fetching = Services::CoroutineRunner().StartCoroutine(FetchOverrides());
  co_yield WaitForServer(initialization);
  // If the fetch has finished the initialization during the wait, this call returns at once.
  FinishWithCachedOverrides();
}

// It outlasts the time limit, so that a late answer serves the next start.
base::Routine SettingsService::FetchOverrides() {
  while (!identity.IsLoggedIn()) co_yield base::nextFrame;
  const TextMap flags{
      {"OS", App::Platform()}, {"Version", App::Version()}, {"CoreUserId", base::TextOf(identity.GetCoreUserId())}};
  const Answer<std::vector<std::string>> answer;
  OstrelConfigApi(ystra.Sdk().JsonRpc(), ystra.ServerUrl()).GetLatestSettings(flags, answer.Accept(), answer.Refuse());
  while (!answer.IsDone()) co_yield base::nextFrame;
  if (answer.IsFailure()) co_return FinishWithCachedOverrides();

  // The list is cached before the check for a late answer, so it is kept in either case. The
  // received event is also published for a late list, the applied event only for one that came in
  // time.
  cache.Value().CachedJsonOverrides = answer.Result();
  cache.Save();
  eventBus.PublishToAll(RemoteSettingsOverridesReceivedEvent{});
  if (IsInitialized()) co_return;
  FinishInitialization(answer.Result());
  eventBus.Publish(RemoteSettingsOverridesAppliedEvent{});
}

void SettingsService::FinishWithCachedOverrides() {
  FinishInitialization(cache.Value().CachedJsonOverrides);
}

// The order decides who wins: a later text can overwrite what an earlier one set, so local
// overrides go over the server's list, and kept configurations over both. Finish comes last,
// because IsInitialized() must not be true while overrides are still being written.
void SettingsService::FinishInitialization(const std::vector<std::string>& overrides) {
  if (IsInitialized()) return;
  for (const std::string& json : overrides) TryToApplyOverrides(json);
  if (!framework::GlobalContext::IsReleaseBuild) ApplyLocalOverrides();
  for (const auto& [name, json] : keptConfigs) TryToApplyOverrides(json);
  initialization.Finish();
}

void SettingsService::KeepConfigThroughRestarts(const std::string& configName) {
  // This copies the text as it is now; a configuration applied later needs another call. If none
  // was applied under the name, an empty text is kept, which TryToApplyOverrides skips.
  keptConfigs[configName] = appliedConfigs[configName];
}

void SettingsService::ApplyLocalOverrides() {
  const auto local = Services::GetService<IPlayerDataService>().GetPersistedData<LocalOverridesData>();
  TryToApplyOverrides(local.Value().Overrides.value_or(""));
}

base::Routine SettingsService::TryToOverrideConfigByName(std::string configName, std::string configKey,
                                                         std::function<void()> onComplete) {
  const ClientInfoDto client{Services::DeviceInfoService().GetCountryCode(), App::Version(), App::Platform()};
  const Answer<PluginConfigDto> answer;
  OstrelGamePluginApi(ystra.Sdk().JsonRpc(), ystra.ServerUrl())
      .GetPluginConfigByName(client, configName, answer.Accept(), answer.Refuse());
  co_yield WaitForServer(answer);
  // The wait can end without an answer, so this asks for success and not just for the absence of a
  // failure.
  if (!answer.IsSuccess()) co_return;
  try {
    // The callback runs inside this try as well, so what it throws is logged and goes no further.
    ApplyConfig(configName, answer.Result(), configKey, onComplete);
  } catch (...) {
    Log::Info("Failed to convert PluginConfigDto to settings: " + base::FullText(std::current_exception()));
    Log::Error("Failed to convert PluginConfigDto to settings");
  }
}

void SettingsService::ApplyConfig(const std::string& configName, const PluginConfigDto& config,
                                  const std::string& configKey, const std::function<void()>& onComplete) {
  if (!config.enabled || !config.parameters) return;
  const auto parameter = std::ranges::find_if(*config.parameters, [&configKey](const PluginConfigParameterDto& each) {
    return base::Contains(each.key.value_or(""), configKey);
  });
  if (parameter == config.parameters->end()) return;
  if (!TryToApplyOverrides(parameter->value.value_or(""))) return;
  // The value is present here: an absent one was passed on as an empty text, for which
  // TryToApplyOverrides returned false.
  appliedConfigs[configName] = *parameter->value;
  if (onComplete) onComplete();
}

// Errors are logged and become false, so one bad text keeps neither the rest of a list nor the end
// of the initialization from being reached. An empty text is false too, but isn't logged.
bool SettingsService::TryToApplyOverrides(std::string_view json) {
  if (json.empty()) return false;
  try {
    SettingsSchema().ApplyOverrides(json);
    return true;
  } catch (...) {
    Log::Error(std::current_exception());
    return false;
  }
}

}  // namespace player_data
