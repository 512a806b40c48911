/*
 * Compares the running version with the saved one at construction, and then follows the two events
 * of SettingsService to note which version the overrides came to.
 */
#include "player_data/saves/app_state_detection_service.h"

#include "engine/platform/app.h"
#include "player_data/remote/settings_service.h"

namespace player_data {
namespace {

const auto logger = framework::Logger::For<AppStateDetectionService>();

}  // namespace

DESCRIBE(AppStateDetectionUserData) {
  type.FIELD(LatestAppVersion).FIELD(LatestOverridesAppVersion);
}

AppStateDetectionService::AppStateDetectionService(framework::IEventBus& eventBus,
                                                   framework::Persisted<AppStateDetectionUserData> data)
    : ServiceWithPersistedData(data),
      currentVersion(engine::App::Version()),
      previousVersion(Data().LatestAppVersion),
      appOverridesVersion(Data().LatestOverridesAppVersion) {
  // The members have copied the saved versions by now, so overwriting the record doesn't touch
  // them. With 1.4 saved and 1.5 running, the record becomes 1.5, while previousVersion stays 1.4
  // for this run.
  if (DidVersionChange()) {
    Data().LatestAppVersion = currentVersion;
    SavePersistedData();
    logger.Info("Version change detected: " + previousVersion + " -> " + currentVersion);
  }
  subscriptions +=
      eventBus.Listen<RemoteSettingsOverridesAppliedEvent>([this](const auto&) { OnRemoteSettingsOverridesApplied(); });
  subscriptions += eventBus.Listen<RemoteSettingsOverridesReceivedEvent>(
      [this](const auto&) { OnRemoteSettingsOverridesReceived(); });
}

void AppStateDetectionService::OnRemoteSettingsOverridesReceived() {
  logger.Info("Remote settings overrides received for version: " + currentVersion);
  // A list that came too late is cached but not in force. So only the record for the next start
  // changes here, and appOverridesVersion waits for the applied event.
  Data().LatestOverridesAppVersion = currentVersion;
  SavePersistedData();
}

void AppStateDetectionService::OnRemoteSettingsOverridesApplied() {
  logger.Info("Remote settings overrides applied for version: " + currentVersion);
  appOverridesVersion = currentVersion;
}

}  // namespace player_data
