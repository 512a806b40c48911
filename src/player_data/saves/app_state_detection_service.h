/*
 * Answers whether the app's version has changed since the last run and whether the overrides in
 * force came to an older one. The interface derives this from three version strings. The service
 * copies them at its start and writes the saved record for the next run, so saving doesn't alter
 * the answers of this one; overrides that are applied during the run do.
 */
#pragma once

#include <string>

#include "contracts/services.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"

namespace player_data {

struct AppStateDetectionUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<AppStateDetectionUserData>& type);

  std::string LatestAppVersion;
  std::string LatestOverridesAppVersion;
};

// Whether this run is the first of its version. The versions are empty where there was none.
class IAppStateDetectionService : public virtual base::Object {
 public:
  virtual const std::string& PreviousVersion() const = 0;
  virtual const std::string& CurrentVersion() const = 0;
  // The version that received the overrides in force.
  virtual const std::string& AppOverridesVersion() const = 0;

  // Also after an install.
  bool DidVersionChange() const { return PreviousVersion() != CurrentVersion(); }
  // From an empty version to 1.5 is an install, which is a change but no update; from 1.4 to 1.5
  // is both.
  bool IsFirstRunAfterUpdate() const { return DidVersionChange() && !PreviousVersion().empty(); }
  // This is also true while no overrides have ever come, as the empty version differs from the
  // current one. It can turn false during the run.
  bool AreWeUsingOldOverrides() const { return AppOverridesVersion() != CurrentVersion(); }
};

class AppStateDetectionService final : public IAppStateDetectionService,
                                       public virtual base::IDisposable,
                                       private framework::ServiceWithPersistedData<AppStateDetectionUserData> {
 public:
  AppStateDetectionService(framework::IEventBus& eventBus, framework::Persisted<AppStateDetectionUserData> data);

  const std::string& PreviousVersion() const override { return previousVersion; }
  const std::string& CurrentVersion() const override { return currentVersion; }
  const std::string& AppOverridesVersion() const override { return appOverridesVersion; }
  void Dispose() override { subscriptions.Dispose(); }

 private:
  void OnRemoteSettingsOverridesReceived();
  void OnRemoteSettingsOverridesApplied();

  std::string currentVersion;
  std::string previousVersion;
  std::string appOverridesVersion;
  // The listeners capture this service, so they have to be dropped before it is destroyed.
  framework::CompositeDisposable subscriptions;
};

}  // namespace player_data

SERVICE_GETTER(AppStateService, player_data::IAppStateDetectionService)
