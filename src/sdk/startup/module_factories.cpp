/*
 * Builds the collection of factories, each with a module id and an eager or lazy start, from which
 * the SDK's modules are made. FactoriesFor runs one Add function per area; these read the switches
 * at once and register lambdas that create the modules later. A value is either copied during
 * registration or read through a reference at creation, and that choice decides how long a changed
 * setting still counts. Because of the references, the settings object must outlive the factories.
 * AddPassive and AddPassiveReading are the two forms of this for modules without a factory
 * function of their own.
 */
#include "sdk/startup/module_factories.h"

#include <fmt/core.h>

#include <cctype>

#include "base/errors.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "framework/logging.h"
#include "sdk/bridge/wrapper.h"
#include "sdk/modules/ab_tests.h"
#include "sdk/modules/ads.h"
#include "sdk/modules/compliance_hub.h"
#include "sdk/modules/crash_reporter.h"
#include "sdk/modules/deeplinks.h"
#include "sdk/modules/device_info.h"
#include "sdk/modules/guilds.h"
#include "sdk/modules/help_center.h"
#include "sdk/modules/identity.h"
#include "sdk/modules/json_rpc.h"
#include "sdk/modules/lifecycle.h"
#include "sdk/modules/native_sharing.h"
#include "sdk/modules/notifications.h"
#include "sdk/modules/promotions.h"
#include "sdk/modules/tracking.h"
#include "sdk/run_configuration.h"

namespace sdk {
namespace {

using enum ModuleId;
using enum Start;
using Settings = YstraRunConfiguration;

constexpr char productName[] = "Ostrel";
// Equals 128 * 1024, and goes into the JSON-RPC config next to JsonRpcBatchSize from the settings.
constexpr uint32_t jsonRpcBatchSizeBytes = 131072;

std::string AppVersion() {
  return engine::App::Version();
}

// The values are those of this moment.
template <class Api, class... Values>
void AddPassive(ModuleFactories& factories, Start start, Values... values) {
  // Copies the values into the factory. A pointer is copied as a pointer, so what it points to has
  // to live until the module is done with it.
  factories.Add(Api::id, start, [=](const Needs& needs) { return MakePassive<Api>(needs, values...); });
}

// `values` answers a tuple, and is asked when the module is created.
template <class Api, class Values>
void AddPassiveReading(ModuleFactories& factories, Start start, Values values) {
  // Copies `values` itself, because the lambda passed in is a temporary; the references inside it
  // still lead to the settings object.
  factories.Add(Api::id, start, [=](const Needs& needs) {
    // std::apply spreads the tuple into single arguments: `std::tuple(appId, version)` becomes a
    // call of MakePassive with needs, appId and version. Even a single value has to come as a
    // tuple for this.
    return std::apply([&](const auto&... read) { return MakePassive<Api>(needs, read...); }, values());
  });
}

// Registers a factory that can only fail, so a switch left on for such a module gives a message
// with the reason instead of a silently absent module. Nothing is thrown during registration; the
// error comes when the module is to be created.
void AddExcluded(ModuleFactories& factories, ModuleId id, Start start) {
  std::string directive = SnakeNameOf(id);
  // Turns a snake name such as competitive_play into COMPETITIVE_PLAY, for the directive
  // EXCLUDE_YSTRA_COMPETITIVE_PLAY. Names have to be plain ASCII, as std::toupper does not take
  // negative char values.
  for (char& letter : directive) letter = static_cast<char>(std::toupper(letter));
  const std::string message = fmt::format(
      "The {} Module has been excluded from the build using the preprocessing directive 'EXCLUDE_YSTRA_{}' and cannot "
      "be instantiated.",
      InfoOf(id).name, directive);
  // The return type has to be written out: with a body that only throws it would be deduced as
  // void, which does not fit the factory's type.
  factories.Add(id, start, [message](const Needs&) -> std::unique_ptr<IYstraModule> { throw base::Error(message); });
}

// Gives back the path even when the folder could not be made: the failure is only logged, and
// creation of the module goes on with that path. A folder that exists already is no error.
std::string EnsureDirectoryExistsAndReturnAbsolutePath(const std::string& baseFolder, std::string_view name) {
  // With the folder `ystra` and the name `cache` this is `ystra/cache` below the data folder. An
  // absolute baseFolder would replace the data folder, as std::filesystem does when joining.
  const std::filesystem::path path = engine::Files::Data() / baseFolder / name;
  std::error_code error;
  std::filesystem::create_directories(path, error);
  if (error) {
    framework::ConsoleLog::Error(
        fmt::format("Failed to create directory: '{}' ('{}')", path.string(), error.message()));
  }
  return path.string();
}

// Refuses to go on with an absent need, which the instantiator passes as null, so the library is
// not called with it. The throw leaves the module uncreated, and the instantiator tries again if
// asked later.
std::unique_ptr<IYstraModule> MakeCloudstorage(const Needs& needs) {
  if (std::ranges::count(needs.instances, nullptr) > 0) {
    throw base::NullReferenceError("The Cloudstorage Module needs the logger and the activity provider.");
  }
  return MakePassive<CloudstorageApi>(needs);
}

void AddPlatform(ModuleFactories& factories, const Settings& settings) {
  // There is no activity on a desktop; the library only wants it not to be null.
  static char activity;
  // The factory keeps only the address, so the variable has to be static; a plain local would be
  // gone by the time the module is created.
  AddPassive<AndroidActivityProviderApi>(factories, Lazy, Pointer{&activity});
  AddPassive<AndroidInfoApi>(factories, Eager);
  factories.Add(AndroidLifecycle, Eager, MakeAndroidLifecycle);
  AddPassive<AppVersionNotifierApi>(factories, Eager, AppVersion());
  factories.Add(Cloudstorage, Lazy, MakeCloudstorage);
  factories.Add(DeviceInfo, Eager, [](const Needs& needs) {
    return MakeDeviceInfo(needs, DeviceSubplatform::YSTRA_DEVICE_INFO_SUBPLATFORM_STANDARD);
  });
  AddPassiveReading<LoggerApi>(factories, Eager, [&] { return std::tuple(settings.LoggerLevel); });
  AddPassive<TimeApi>(factories, Eager);
  factories.Add(TaskQueue, Eager, [&](const Needs& needs) {
    // The setting is signed and the library's field is not: 5000 passes unchanged, but -1 would
    // become 4294967295.
    const auto timeLimit = static_cast<uint32_t>(settings.TaskQueueProcessTasksTimeLimit);
    return MakeTaskQueue(needs, {.ProcessTasksTimeLimitMys = timeLimit, .NotificationTimeoutSeconds = 1});
  });
  AddPassive<NamedEventsApi>(factories, Lazy);
  AddPassive<CorvelConstantsEventBusApi>(factories, Lazy);
  AddPassive<UrlLauncherApi>(factories, Lazy);
}

void AddStorage(ModuleFactories& factories, const Settings& settings) {
  // The folder name is copied now, but the directories are made only when the module is created.
  // The first three paths lie below that folder and are created on the way; the fourth is the
  // shipped folder, which is passed as it is.
  AddPassiveReading<RootDirProviderApi>(factories, Eager, [folder = settings.YstraFolder] {
    return std::tuple{EnsureDirectoryExistsAndReturnAbsolutePath(folder, "cache"),
                      EnsureDirectoryExistsAndReturnAbsolutePath(folder, "synced"),
                      EnsureDirectoryExistsAndReturnAbsolutePath(folder, "nonSynced"),
                      engine::Files::Shipped().string()};
  });
  AddPassive<FileSystemApi>(factories, Eager);
  AddPassive<LocalDatabaseManagerApi>(factories, Lazy);
  AddPassive<KeyValueStoreManagerApi>(factories, Lazy);
}

void AddTransport(ModuleFactories& factories, const Settings& settings) {
  AddPassive<HttpApi>(factories, Eager, HttpConfig{});
  AddPassive<DownloaderApi>(factories, Eager, DownloaderConfig{.MaxConcurrentDownloads = 1});
  AddPassive<ServerTimeApi>(factories, Lazy);
  AddPassiveReading<CorvelHttpHeadersApi>(factories, Eager,
                                          [&] { return std::tuple(settings.CorvelAppId, AppVersion()); });
  AddPassiveReading<UrlProviderApi>(factories, Eager, [&] {
    // All eight arguments are strings and go by position, with ServerUrl filling the first two. A
    // swapped pair would still compile, so keep this order in step with UrlProviderApi.
    return std::tuple(settings.ServerUrl, settings.ServerUrl, settings.DirectMessageEndpoint,
                      settings.AvatarUploadEndpoint, settings.ContactFormEndpoint, settings.SharelogEndpoint,
                      settings.VarnuCollectorEndpoint, settings.VarnuCollectorApiKey);
  });
  const JsonRpcConfig jsonRpc{settings.JsonRpcBatchSize, jsonRpcBatchSizeBytes, settings.JsonRpcCompressionEnabled,
                              settings.JsonRpcRequestTimeout, JsonRpcParseOption::YSTRA_JSON_RPC_PARSING_RELAXED};
  // Captures a copy, so JSON-RPC settings changed after registration are not seen, unlike the URLs
  // above, which are read at creation.
  factories.Add(JsonRpc, Eager, [jsonRpc](const Needs& needs) { return MakeJsonRpc(needs, jsonRpc); });
  factories.Add(Livetask, Eager, MakeLivetask);
}

void AddLevelApi(ModuleFactories& factories, const Settings& settings) {
  AddPassiveReading<LevelApiClientApi>(factories, Lazy, [&] {
    const LevelApiClientConfiguration config{settings.LevelApiTimeToKeepLevel, AppVersion(),
                                             settings.LevelApiRespectIgnoreList,
                                             settings.LevelApiUseSharedRepositoryPersistence};
    return std::tuple(settings.LevelApiNamePersistence, settings.LevelApiNameRepositoryPersistence,
                      settings.LevelApiNameContext, settings.LevelApiRepositoryRoot, config);
  });
  AddPassiveReading<LevelMetadataApiClientApi>(factories, Lazy, [&] {
    return std::tuple(LevelMetadataApiClientConfiguration{settings.LevelMetadataApiTimeToKeepMetadata,
                                                          settings.LevelMetadataApiLoadPersistenceOnInit});
  });
}

void AddIdentity(ModuleFactories& factories, const Settings& settings) {
  factories.Add(Identity, Eager, [&](const Needs& needs) {
    return MakeIdentity(needs, settings.CorvelAppId, AppVersion(),
                        {settings.IdentityModuleRetriesByDefault, settings.IdentityModuleRetryInterval,
                         settings.IdentityCloudstorageAccessMode, settings.IdentityMigrationEnabled,
                         settings.IdentitySessionKeyCacheEnabled});
  });
  const IdentityInfoProviderConfig info{settings.IdentityInfoProviderPersistenceEnabled,
                                        settings.IdentityInfoProviderCloudstorageAccessMode};
  factories.Add(IdentityInfoProvider, Eager,
                [info](const Needs& needs) { return MakeIdentityInfoProvider(needs, info); });
  const IdentityViewsControllerConfig views{
      .IdentityViewsPath = "",
      .EnableAvatarUpload = settings.IdentityViewsControllerEnableAvatarUpload,
      .AvatarUploadDeeplinkUrl = settings.IdentityViewsControllerAvatarUploadDeeplinkUrl,
      .AvatarUploadDeeplinkHandler = settings.IdentityViewsControllerAvatarUploadDeeplinkHandler,
      .EmailVerificationCancelAttempts = 2,
  };
  // Two kinds of capture: `views` is a local and must be copied, while `settings` refers to an
  // object that outlives this function, so CorvelAppId is read at creation.
  factories.Add(IdentityViewsController, Eager, [&settings, views](const Needs& needs) {
    return MakeIdentityViewsController(needs, settings.CorvelAppId, views);
  });
  AddPassive<IdentityEmailPasswordApi>(factories, Eager, IdentityEmailPasswordConfig{});
  factories.Add(SessionKeyProvider, Lazy, MakeSessionKeyProvider);
  AddPassive<SignInSourceProviderApi>(factories, Eager);
  AddPassive<CuidProviderApi>(factories, Lazy);
}

// Initialized by position: five booleans stand side by side here, and two of them exchanged would
// compile and switch the wrong parts. The order follows ComplianceHubConfig.
ComplianceHubConfig ComplianceHubConfigOf(const Settings& settings) {
  return {AppVersion(),
          settings.ComplianceHubRestrictionType,
          settings.ComplianceHubRestrictionRepeat,
          settings.ComplianceHubRtbfEnabled,
          settings.ComplianceHubAgeGateEnabled,
          settings.ComplianceHubTouEnabled,
          settings.ComplianceHubAttEnabled,
          settings.ComplianceHubOtConsentEnabled,
          settings.ComplianceHubDebugAndroid,
          settings.ComplianceHubDebugAmazon,
          settings.ComplianceHubDebugSamsung,
          settings.ComplianceHubDebugIos};
}

void AddCompliance(ModuleFactories& factories, const Settings& settings) {
  factories.Add(ComplianceHub, Eager,
                [&](const Needs& needs) { return MakeComplianceHub(needs, ComplianceHubConfigOf(settings)); });
  AddPassiveReading<PrivacyAgeComplianceApi>(factories, Lazy, [&] {
    return std::tuple(PrivacyAgeComplianceConfig{settings.PrivacyAgeComplicanceDeliveryRetryIntervalMilliseconds,
                                                 settings.PrivacyAgeComplicanceDeliveryRetryCount});
  });
  AddPassive<PrivacyAgeComplianceViewsApi>(factories, Lazy, PrivacyAgeComplianceViewsConfig{AppVersion()});
  AddPassive<PrivacyAndSecurityApi>(factories, Lazy, PrivacyAndSecurityConfig{});
  AddPassiveReading<PopupGuardApi>(factories, Lazy, [&] {
    return std::tuple(PopupGuardConfig{settings.PopupGuardMessage, settings.PopupGuardTitle,
                                       settings.PopupGuardButtonText, settings.PopupGuardIsBlocking});
  });
  AddPassive<PopupWebviewApi>(factories, Lazy, AppVersion());
  // The ads switch alone is enough: with InitializeOtConsent false and InitializeAdsModule true,
  // the consent module is still registered. Its URL and app id are copied at this point.
  if (settings.InitializeOtConsent || settings.InitializeAdsModule) {
    AddPassive<OtConsentApi>(
        factories, Eager, OtConsentConfig{settings.OneTrustUrlAndroid, settings.OneTrustAppIdAndroid, {1, 1, 1, 1, 1}});
  }
  // Depends on other switches than OtConsent: lifecycle tracking brings it in, while
  // InitializeOtConsent alone does not.
  if (settings.InitializeAdsModule || settings.InitializeLifecycleTracking) AddPassive<AttConsentApi>(factories, Lazy);
  if (settings.InitializeTermsOfUse) {
    AddPassiveReading<TermsOfUseApi>(
        factories, Lazy, [&] { return std::tuple(TermsOfUseConfig{settings.TermsOfUseCloudstorageEnabled}); });
    AddPassive<TermsOfUseViewsApi>(factories, Lazy, TermsOfUseViewsConfig{AppVersion()});
  }
}

void AddTracking(ModuleFactories& factories, const Settings& settings) {
  factories.Add(Tracking, Lazy, MakeTracking);
  // Keeps the reference, so a server URL set after registration still counts until the module is
  // created.
  factories.Add(AbTest, Lazy, [&](const Needs& needs) { return MakeAbTest(needs, settings.ServerUrl); });
  AddPassiveReading<TrackingIdProviderApi>(factories, Lazy,
                                           [&] { return std::tuple(settings.CorvelAppId, settings.ProjectId); });
  AddPassive<CorvelDeviceIdTrackerApi>(factories, Eager);
  if (settings.InitializeFirebaseAnalytics) factories.Add(FirebaseAnalytics, Eager, MakeFirebaseAnalytics);
  if (settings.InitializeLifecycleTracking) {
    factories.Add(LifecycleTracking, Eager, [&](const Needs& needs) {
      return MakeLifecycleTracking(needs, settings.CorvelAppId, AppVersion(), AppClientModuleVersion{"", ""}, 0);
    });
  }
  if (settings.InitializeAppsflyer) {
    const AppsflyerConfig config{settings.AppsflyerDebugLogs};
    AddPassiveReading<AppsflyerApi>(factories, Eager,
                                    [&settings, config] { return std::tuple(settings.AppsflyerApiKey, config); });
  }
}

void AddMonitoring(ModuleFactories& factories, const Settings& settings) {
  factories.Add(Breadcrumb, Lazy, MakeBreadcrumb);
  factories.Add(CrashReporter, Lazy, MakeCrashReporter);
  AddPassiveReading<MonitorApi>(factories, Lazy, [&] { return std::tuple(settings.CorvelAppId); });
  AddPassiveReading<VarnuApi>(factories, Eager, [&] {
    const VarnuConfig config{settings.VarnuFetchQueryInterval, settings.VarnuQueryMode, settings.VarnuExportMode};
    // productName decays to a `const char*` in the tuple, which stays valid because the array has
    // static storage. Environment is a member that YstraRunConfiguration inherits.
    return std::tuple(productName, AppVersion(), settings.Environment, config);
  });
  if (settings.InitializeHealthMonitor) {
    AddPassiveReading<HealthMonitorApi>(
        factories, Lazy, [&] { return std::tuple(HealthMonitorConfig{settings.NetworkMonitorTimeoutInterval}); });
  }
  if (settings.InitializeForcedGameUpdate) {
    factories.Add(ForcedGameUpdate, Lazy, [&](const Needs& needs) {
      // Unless modules wait for their first use, this runs before the game has named a version.
      const std::string& named = settings.ForcedGameUpdateApplicationVersion;
      // A version named `2.4.0` is passed on as it is; an empty one becomes the app's own version.
      return MakeForcedGameUpdate(needs, named.empty() ? AppVersion() : named);
    });
  }
}

void AddPromotions(ModuleFactories& factories, const Settings& settings) {
  // Both Braze configs are filled by position at registration. Of the settings, only the Android
  // API key and the host name are left to be read at creation, so the others must be in place
  // before FactoriesFor runs.
  const PromotionsBrazeAndroidConfig android{
      settings.pBrazeAndroidFirebaseSenderId, settings.pBrazeAndroidNotificationAccentColor,
      settings.pBrazeAndroidNotificationSmallIconDrawable, settings.pBrazeAndroidNotificationBigIconDrawable,
      settings.pBrazeAndroidNotificationEnableHtmlContent};
  const PromotionsBrazeConfig config{
      settings.pBrazeMinIgpTriggerInterval, settings.pBrazeSessionTimeoutDuration, settings.pBrazeIgpOrientation,
      settings.pBrazeEnableAnimation,       settings.pBrazeTriggerResponseTimeout, settings.pBrazeDebugLogs,
      settings.pBrazeForegroundPushAllowed, settings.pBrazeEnableHtmlErrorMonitor, settings.pBrazeEnableHtmlBridge};
  factories.Add(PromotionsBraze, Eager, [&settings, android, config](const Needs& needs) {
    return MakePromotionsBraze(needs, android, AppVersion(), settings.pBrazeAndroidApiKey, settings.pBrazeHostName,
                               config);
  });
}

void AddEngagement(ModuleFactories& factories, const Settings& settings) {
  factories.Add(Deeplinks, Eager, [](const Needs& needs) { return MakeDeeplinks(needs, AppVersion()); });
  factories.Add(LocalNotification, Eager,
                [](const Needs& needs) { return MakeLocalNotification(needs, AppVersion()); });
  factories.Add(HelpCenter, Lazy, [&](const Needs& needs) {
    return MakeHelpCenter(needs, AppVersion(), settings.CorvelAppId, settings.DeleteAccountArticleParam,
                          settings.DeleteAccountSectionParam, settings.AdaHandleParam);
  });
  if (settings.InitializeAdsModule) {
    const AdsConfig config{settings.CorvelAppId, AppVersion(), settings.MediationApiKeyAndroid};
    factories.Add(Ads, Eager, [config](const Needs& needs) { return MakeAds(needs, config); });
  }
  if (settings.InitializeNotificationTokenProvider) {
    factories.Add(NotificationTokenProvider, Eager,
                  [](const Needs& needs) { return MakeNotificationTokenProvider(needs, AppVersion()); });
  }
  if (settings.InitializeLiveActivities) AddPassive<LiveActivitiesApi>(factories, Eager, AppVersion());
  if (settings.InitializeNativeSharing) factories.Add(NativeSharing, Eager, MakeNativeSharing);
  if (settings.InitializePromotionsBraze) AddPromotions(factories, settings);
}

void AddSocial(ModuleFactories& factories, const Settings& settings) {
  const GuildsConfig guilds{settings.GuildsCacheSize};
  factories.Add(Guilds, Lazy, [guilds](const Needs& needs) { return MakeGuilds(needs, guilds); });
  AddPassive<PlayerLookupApi>(factories, Eager, PlayerLookupConfig{});
  AddPassive<ActionCodeApi>(factories, Lazy, ActionCodeConfig{});
}

// Six switches lead to seven factories, since InitializeIdentityFacebook covers the view manager
// too. With a switch off, nothing is registered here and so nothing throws.
void AddExcludedModules(ModuleFactories& factories, const Settings& settings) {
  if (settings.InitializeCompetitivePlay) AddExcluded(factories, CompetitivePlay, Lazy);
  if (settings.InitializeFriendship) AddExcluded(factories, Friendship, Lazy);
  if (settings.InitializeIdentityFacebook) AddExcluded(factories, IdentityFacebook, Eager);
  if (settings.InitializeIdentityFacebook) AddExcluded(factories, IdentityFacebookViewManager, Eager);
  if (settings.InitializeIdentityHub) AddExcluded(factories, IdentityHub, Eager);
  if (settings.InitializeLibzip) AddExcluded(factories, Libzip, Lazy);
  if (settings.InitializeSocialMessaging) AddExcluded(factories, SocialMessaging, Lazy);
}

}  // namespace

// The result still refers to `settings` through many of its factories, so a temporary must not be
// passed here, and the object may go only after the last creation.
ModuleFactories FactoriesFor(const YstraRunConfiguration& settings) {
  ModuleFactories factories;
  // The list holds function pointers, so each Add function in it needs exactly this signature; a
  // new area is added by naming it here.
  for (const auto add : {AddPlatform, AddStorage, AddTransport, AddIdentity, AddCompliance, AddTracking, AddMonitoring,
                         AddEngagement, AddSocial, AddCommerceFactories, AddExcludedModules}) {
    add(factories, settings);
  }
  // Stands outside the loop because this whole area hangs on one switch.
  if (settings.InitializeLevelApi) AddLevelApi(factories, settings);
  return factories;
}

}  // namespace sdk
