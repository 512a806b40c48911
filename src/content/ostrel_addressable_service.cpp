/*
 * Brings downloadable content up at the start of the game and checks for changed settings when the
 * player comes back later. Initialize waits for the collaborators, writes the settings into the
 * shared profile and launches Start without waiting for it. Start checks the catalog, settles the
 * label options and fetches the mandatory labels before it reports itself initialized, then goes
 * on with the optional ones. A catalog id kept in the preferences is what a failed catalog check
 * falls back to. After that, focus events drive the restart check, until Dispose cancels the life
 * token shared by the waits.
 */
#include "content/ostrel_addressable_service.h"

#include <fmt/core.h>

#include "base/text.h"
#include "content/restart_flow.h"
#include "content/service/addressable_service.h"
#include "content/service/addressable_tracking_manager.h"
#include "content/store/addressable_logger.h"
#include "engine/core/frames.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/platform/preferences.h"
#include "framework/utilities/version.h"
#include "player_data/remote/settings_service.h"
#include "scenes/scene_manager.h"

namespace content {
namespace {

using base::TextOf;
using engine::Preferences;
using Option = AddressableLabelDownloadOption;

constexpr char lastKnownGoodCatalogId[] = "CatalogId";
constexpr char configName[] = "config_addressable";

void Note(const std::string& line) {
  framework::ConsoleLog::Info("[OstrelAddressableService] " + line);
}

AddressableProfilesVariables& Profile() {
  return AddressableProfilesVariables::Current();
}

// Compares first, so that an unchanged id causes no write to the preferences.
void RememberCatalogId() {
  if (Preferences::Text(lastKnownGoodCatalogId) != Profile().CatalogId)
    Preferences::Set(lastKnownGoodCatalogId, Profile().CatalogId);
}

// The variable is a reference into the shared profile, so the assignment changes what later
// readers of the profile get.
void Update(const std::string& name, std::string& variable, const std::string& value) {
  Note("Default " + name + ": " + variable);
  variable = value;
  Note("Updated " + name + ": " + variable);
}

// Only a release build follows the server to another path.
void UpdateRemotePath(const std::string& path) {
  if (framework::GlobalContext::IsReleaseBuild) return Update("RemoteBaseLoadPath", Profile().RemoteBaseLoadPath, path);
  Note("Default RemoteBaseLoadPath: " + Profile().RemoteBaseLoadPath);
}

// An empty path or catalog id leaves the profile's own value in place. The version has to pass the
// validator instead.
void UpdateProfile(const AddressableSettings& settings) {
  Note("Default RuntimePath: " + engine::Files::Shipped().string());
  if (!settings.remoteBaseLoadPath.empty()) UpdateRemotePath(settings.remoteBaseLoadPath);
  if (!settings.catalogId.empty()) Update("CatalogId", Profile().CatalogId, settings.catalogId);
  const bool isValidVersion = framework::VersionValidator::IsValidVersion(settings.bundleVersionOverride);
  Note(fmt::format("isValidVersion: {0}, bundleVersionOverride: {1}", TextOf(isValidVersion),
                   settings.bundleVersionOverride));
  if (isValidVersion) Update("BundleVersion", Profile().BundleVersion, settings.bundleVersionOverride);
  Note("Updated RuntimePath: " + engine::Files::Shipped().string());
}

std::string TextOfTime(base::DateTime time) {
  return base::Format(time, "yyyy-MM-dd HH:mm:ss");
}

}  // namespace

// The settings are bound as references here, but their values are first read in Initialize, after
// the wait for the settings service.
OstrelAddressableService::OstrelAddressableService(Collaborators with, Strategies strategies)
    : with(with),
      strategies(std::move(strategies)),
      settings(with.settings.GetSettings<AddressableSettings>()),
      gameSettings(with.settings.GetSettings<OstrelAddressableSettings>()) {}

base::Routine OstrelAddressableService::Initialize() {
  while (!with.addressables.IsInitialized() || !with.settings.IsInitialized() || !with.device.IsInitialized()) {
    co_yield base::nextFrame;
  }
  // Has to come before UpdateProfile: on a first run this keeps the catalog id the profile began
  // with, so that UpdateCatalog has something to return to when the id from the settings fails.
  if (Preferences::Text(lastKnownGoodCatalogId).empty()) RememberCatalogId();
  // The member settings is a reference and shows later overrides, so only this copy keeps the
  // values that RestartAppIfNeeded compares with.
  settingsAtStart = settings;
  AddressableLogger::IsNonErrorLoggingEnabled = settings.isNonErrorLoggingEnabled;
  UpdateProfile(settings);
  UpdateTrackingExtraInfo();
  // Initialize ends here while downloads may still be running. Callers have to look at
  // IsInitialized, which Start turns on.
  Start().Forget();
}

// With nothing to fetch, all of this happens inside the call.
base::Task<> OstrelAddressableService::Start() {
  const bool canDownload = CanDownloadRemoteContent();
  with.addressables.InitializeAddressable();
  if (canDownload) co_await UpdateCatalog();
  // Comes after the check, so a fallback has already put the old id back and the id that failed
  // isn't stored.
  RememberCatalogId();
  // Needs the store to be initialized, because strategies may ask for download sizes, and has to
  // precede DownloadLabels, which picks its labels by these options.
  MergeLabelOptions(canDownload);
  OnDownloadStartEvent(canDownload);
  if (canDownload) co_await DownloadLabels(Option::Mandatory);

  subscriptions += with.eventBus.Listen<&OstrelAddressableService::OnFocus>(this);
  subscriptions += with.eventBus.Listen<scenes::ApplicationQuitEvent>([this](const auto&) { ResetStrategies(); });
  // Set even when mandatory labels failed or there was no access, so that the game can go on
  // without them.
  isInitialized = true;
  // Access is asked for again, since it may have been lost during the mandatory downloads.
  if (canDownload && CanDownloadRemoteContent()) co_await DownloadLabels(Option::Optional);
}

// A cancelled life marks the service as disposed, which makes a second call do nothing.
void OstrelAddressableService::Dispose() {
  if (life.IsCancelled()) return;
  life.Cancel();
  OnDownloadStartEvent.Clear();
  OnDownloadProgressEvent.Clear();
  OnDownloadCompleteEvent.Clear();
  subscriptions.Dispose();
  configCheck.Dispose();
  ResetStrategies();
}

// U and D are the answers of two fixed approaches, while IA is the number of the configured one,
// by which CanDownloadRemoteContent decides.
void OstrelAddressableService::UpdateTrackingExtraInfo() {
  using Approach = sdk::InternetDetectionApproach;
  const engine::DeviceRecord& machine = engine::App::Device();
  with.tracking.SetExtraInfo(fmt::format("U:{0:d},R:{1:d},D:{2:d},M:{3},SSL:0,IA:{4}",
                                         with.device.GetHasInternetAccess(Approach::Ystra), machine.isReachable,
                                         with.device.GetHasInternetAccess(Approach::DnsResolution), machine.model,
                                         static_cast<int32_t>(gameSettings.internetDetectionApproach)));
}

bool OstrelAddressableService::CanDownloadRemoteContent() const {
  const bool hasAccess = with.device.GetHasInternetAccess(gameSettings.internetDetectionApproach);
  Note(fmt::format("Can download remote content? {0} (approach: {1})", TextOf(hasAccess),
                   TextOf(gameSettings.internetDetectionApproach)));
  return hasAccess;
}

base::Task<> OstrelAddressableService::UpdateCatalog() {
  const bool isUpToDate =
      co_await with.addressables.CheckForCatalogUpdates(settings.checkForCatalogUpdatesMaxAttempts, life.Token());
  if (isUpToDate) co_return;
  // A false result means that the check or the update used up its attempts, so the id from the
  // settings is dropped for the last one remembered.
  Profile().CatalogId = Preferences::Text(lastKnownGoodCatalogId);
  Note("Fallback to CatalogId: " + Profile().CatalogId);
}

void OstrelAddressableService::MergeLabelOptions(bool canDownload) {
  with.labels.TryUpdateLabelDefinitionsByNameMap(settings.addressableLabelDownloadOptionsByName);
  // Strategies come after the settings and in their own order, so for a label named more than once
  // the last one asked wins.
  for (const auto& strategy : strategies) {
    with.labels.TryUpdateLabelDefinitionsByNameMap(strategy->GetLabelDownloadOptions(canDownload));
  }
}

base::Task<> OstrelAddressableService::DownloadLabels(Option option) {
  // The names are copies taken once, so options that change during the downloads don't alter a
  // batch already under way.
  const std::vector<std::string> labels = with.labels.GetAllLabelNamesByDownloadOption(option);
  // Lets a listener that waits for the end of the batch go on although the loop below has nothing
  // to do.
  if (labels.empty()) OnDownloadComplete({option, "", true, true});
  for (const std::string& label : labels) {
    const Download download = with.addressables.DownloadDependenciesAsync(label);
    // Labels are fetched one at a time. One that is done at once skips this loop and reports no
    // progress, only its end.
    while (!download.done.IsDone()) {
      OnDownloadProgressEvent(option, label, download.Percent());
      co_await engine::Frames::Next(life.Token());
    }
    const bool hasSucceeded = !download.done.Error();
    // The last flag speaks for the final label alone. With A failed and B arrived, B's event still
    // has both flags set; with B failed, no event of the batch has the second one.
    OnDownloadComplete({option, label, hasSucceeded, hasSucceeded && label == labels.back()});
  }
}

// A listener that chokes on what has arrived must not hold up the start.
void OstrelAddressableService::OnDownloadComplete(const DownloadEnd& end) const {
  try {
    OnDownloadCompleteEvent(end);
  } catch (...) {
    AddressableLogger::LogException(std::current_exception(), "[OstrelAddressableService] " + end.label);
  }
}

// Leaving stores the time and returning measures against it. With 30 minutes to wait, leaving at
// 12:00:00 and returning at 12:29:30 gives 29.5 and no check, while 12:30:00 gives exactly 30 and
// does check.
void OstrelAddressableService::OnFocus(const scenes::ApplicationFocusEvent& event) {
  const float minutesToWait = settings.durationInBackgroundToCheckAppRestartConditions;
  if (!event.Focus) {
    enteredBackgroundDateTime = base::Clock::UtcNow();
    return Note(fmt::format("enteredBackgroundDateTime: {0}, durationInBackgroundToCheckAppRestartConditions: {1}",
                            TextOfTime(enteredBackgroundDateTime), minutesToWait));
  }
  const bool isInMeta = scenes::OSceneManager::GetCurrentScene() == scenes::OstrelScene::Meta;
  Note("isInMeta: " + TextOf(isInMeta));
  // A return outside Meta is not made up for later: the next time the game loses focus, the stored
  // time is overwritten.
  if (!isInMeta) return;

  const double minutes = (base::Clock::UtcNow() - enteredBackgroundDateTime).TotalSeconds() / 60;
  const bool canCheck = minutes >= minutesToWait;
  Note(
      fmt::format("canCheckRestartAppConditions: {0}, enteredBackgroundDateTime: {1}, elapsedTimeInMinutes: {2}, "
                  "durationInBackgroundToCheckAppRestartConditions: {3}",
                  TextOf(canCheck), TextOfTime(enteredBackgroundDateTime), minutes, minutesToWait));
  if (!canCheck) return;
  // The callback uses this object, so the subscription is kept for Dispose to end.
  configCheck = Services::CoroutineRunner().StartCoroutine(
      with.settings.TryToOverrideConfigByName(configName, "payload", [this] { RestartAppIfNeeded(); }));
}

void OstrelAddressableService::RestartAppIfNeeded() const {
  const bool isNeeded = settings.DiffersFrom(settingsAtStart);
  Note("wasConfigOverwritten: " + TextOf(isNeeded));
  Note("isAppRestartNeeded: " + TextOf(isNeeded));
  if (!isNeeded) return;
  // Done before the flow is queued, because that flow leads to a restart.
  with.settings.KeepConfigThroughRestarts(configName);
  Services::GetService<framework::IActionQueue>().Enqueue("AddressableRestartTrigger",
                                                          std::make_shared<OstrelAddressableRestartFlow>());
}

// Runs at quit as well as in Dispose, and repeating it is harmless to the options, which are set
// to None again.
void OstrelAddressableService::ResetStrategies() {
  for (const auto& strategy : strategies) strategy->ForceLabelDownloadOptions(Option::None);
}

}  // namespace content
