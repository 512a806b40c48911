#pragma once

#include <algorithm>
#include <array>
#include <initializer_list>
#include <string>
#include <string_view>

#include "native/module_id.h"

namespace native {

// How a module is instantiated: by `ystra_NAME_instantiate`, by `ystra_NAME_instantiate_android`, or not at all.
enum class EntryKind { Plain, Android, Excluded };

// The modules whose native pointers another one is instantiated with, in the order of the arguments.
class NeededModules {
 public:
  constexpr NeededModules(std::initializer_list<ModuleId> needed) : count(needed.size()) {
    std::copy(needed.begin(), needed.end(), ids.begin());
  }
  constexpr size_t size() const { return count; }
  constexpr const ModuleId* begin() const { return ids.data(); }
  constexpr const ModuleId* end() const { return ids.data() + count; }

 private:
  std::array<ModuleId, 24> ids = {};
  size_t count;
};

struct ModuleInfo {
  ModuleId id;
  std::string_view name;
  EntryKind entry;
  size_t slotCount;
  NeededModules needs;
};

inline constexpr std::array<ModuleInfo, moduleCount> moduleTable = [] {
  using enum ModuleId;
  using enum EntryKind;
  // clang-format off
  return std::array<ModuleInfo, moduleCount>{{
      {AbTest, "AbTest", Plain, 6, {Logger, IdentityInfoProvider, Time, RootDirProvider, FileSystem, TaskQueue,
          Tracking, JsonRpc}},
      {ActionCode, "ActionCode", Plain, 4, {Logger, UrlProvider, JsonRpc}},
      {OtConsent, "OtConsent", Android, 15, {Logger, Breadcrumb, TaskQueue, Tracking, PrivacyAndSecurity,
          KeyValueStoreManager, DeviceInfo, AbTest, FirebaseAnalytics, AndroidActivityProvider}},
      {Ads, "Ads", Android, 39, {Logger, CuidProvider, SignInSourceProvider, TrackingIdProvider,
          AndroidActivityProvider, TaskQueue, Monitor, Breadcrumb, SessionKeyProvider, Tracking, OtConsent, AttConsent,
          KeyValueStoreManager, AbTest}},
      {AndroidInfo, "AndroidInfo", Plain, 8, {Logger, TaskQueue, AndroidActivityProvider}},
      {AndroidActivityProvider, "AndroidActivityProvider", Plain, 1, {Logger}},
      {AndroidLifecycle, "AndroidLifecycle", Plain, 22, {Logger}},
      {AppVersionNotifier, "AppVersionNotifier", Plain, 6, {Logger, RootDirProvider, FileSystem, TaskQueue}},
      {AttConsent, "AttConsent", Plain, 3, {Logger}},
      {Breadcrumb, "Breadcrumb", Plain, 3, {Logger, TaskQueue}},
      {Catalog, "Catalog", Plain, 20, {Logger, FileSystem, JsonRpc, Time, RootDirProvider, TaskQueue, UrlProvider,
          CuidProvider, KeyValueStoreManager}},
      {Claims, "Claims", Plain, 13, {Logger, JsonRpc, TaskQueue, Deeplinks, SessionKeyProvider, UrlProvider,
          CuidProvider, TrackingIdProvider, FileSystem, RootDirProvider, Livetask}},
      {Cloudstorage, "Cloudstorage", Android, 12, {Logger, AndroidActivityProvider}},
      {CompetitivePlay, "CompetitivePlay", Excluded, 0, {TaskQueue, Logger, UrlProvider, JsonRpc, SessionKeyProvider,
          Livetask, Tracking}},
      {CrashReporter, "CrashReporter", Plain, 9, {Logger, Breadcrumb, DeviceInfo, JsonRpc, SignInSourceProvider,
          CuidProvider, TrackingIdProvider, RootDirProvider, FileSystem, AbTest, UrlProvider}},
      {CuidProvider, "CuidProvider", Plain, 3, {Logger, IdentityInfoProvider}},
      {Deeplinks, "Deeplinks", Android, 13, {Logger, TaskQueue, Tracking, SignInSourceProvider, JsonRpc, UrlProvider,
          CuidProvider, TrackingIdProvider, DeviceInfo, SessionKeyProvider, AppVersionNotifier, Http,
          AndroidLifecycle}},
      {DeviceInfo, "DeviceInfo", Android, 19, {Logger, FileSystem, AndroidActivityProvider, TaskQueue}},
      {Downloader, "Downloader", Plain, 8, {Logger, RootDirProvider, Time, FileSystem, Http, TaskQueue}},
      {FileSystem, "FileSystem", Android, 26, {Logger, TaskQueue, AndroidActivityProvider}},
      {FirebaseAnalytics, "FirebaseAnalytics", Android, 6, {Logger, Tracking, DeviceInfo, AndroidActivityProvider}},
      {ForcedGameUpdate, "ForcedGameUpdate", Android, 3, {Logger, Tracking, JsonRpc, FileSystem, DeviceInfo,
          SessionKeyProvider, UrlProvider, TrackingIdProvider, TaskQueue, RootDirProvider, AndroidActivityProvider}},
      {Friendship, "Friendship", Excluded, 0, {Logger, JsonRpc, CuidProvider, FileSystem, RootDirProvider,
          SessionKeyProvider, Tracking, UrlProvider, TaskQueue, DeviceInfo, PopupWebview}},
      {Guilds, "Guilds", Plain, 47, {Logger, UrlProvider, JsonRpc, CuidProvider, FileSystem, RootDirProvider,
          SessionKeyProvider, TaskQueue}},
      {HealthMonitor, "HealthMonitor", Plain, 5, {Logger, Time, Http, TaskQueue, DeviceInfo, CuidProvider,
          TrackingIdProvider, JsonRpc, Tracking, Downloader, UrlProvider, FileSystem, Grpc, ItemDeliverer, Inventory,
          Catalog}},
      {HelpCenter, "HelpCenter", Android, 1, {Logger, TaskQueue, RootDirProvider, FileSystem, PopupWebview,
          CuidProvider, SessionKeyProvider, SignInSourceProvider, UrlProvider, Tracking, TrackingIdProvider, DeviceInfo,
          AndroidActivityProvider}},
      {Http, "Http", Plain, 4, {Logger, Time, TaskQueue, FileSystem, RootDirProvider}},
      {Identity, "Identity", Plain, 23, {Logger, TrackingIdProvider, JsonRpc, Time, DeviceInfo, SignInSourceProvider,
          FileSystem, RootDirProvider, Tracking, Breadcrumb, UrlProvider, TaskQueue, IdentityInfoProvider,
          Cloudstorage}},
      {IdentityEmailPassword, "IdentityEmailPassword", Plain, 11, {Logger, JsonRpc, UrlProvider, Identity,
          TrackingIdProvider, Breadcrumb, TaskQueue}},
      {IdentityFacebook, "IdentityFacebook", Excluded, 0, {Logger, JsonRpc, UrlProvider, Identity, TrackingIdProvider,
          Breadcrumb, AttConsent, PrivacyAgeCompliance, Cloudstorage, TaskQueue, AndroidActivityProvider,
          AndroidLifecycle}},
      {IdentityFacebookViewManager, "IdentityFacebookViewManager", Excluded, 0, {Logger, Identity, IdentityFacebook,
          IdentityViewsController}},
      {IdentityHub, "IdentityHub", Excluded, 0, {Logger, Time, UrlProvider, UrlLauncher, TaskQueue, JsonRpc,
          RootDirProvider, FileSystem, Breadcrumb, NamedEvents, DeviceInfo, IdentityInfoProvider, SignInSourceProvider,
          TrackingIdProvider, Tracking, Downloader, PopupWebview, PrivacyAndSecurity, OtConsent, Deeplinks,
          AndroidActivityProvider, AndroidLifecycle}},
      {IdentityInfoProvider, "IdentityInfoProvider", Plain, 12, {Logger, TaskQueue, FileSystem, RootDirProvider,
          Cloudstorage}},
      {IdentityViewsController, "IdentityViewsController", Plain, 14, {Logger, RootDirProvider, FileSystem,
          PopupWebview, IdentityEmailPassword, Identity, PrivacyAndSecurity, OtConsent, DeviceInfo, UrlLauncher,
          Downloader, NamedEvents, UrlProvider, JsonRpc, Deeplinks, TaskQueue}},
      {Inventory, "Inventory", Plain, 23, {Logger, FileSystem, TaskQueue, RootDirProvider, JsonRpc, SessionKeyProvider,
          UrlProvider, IdentityInfoProvider, Livetask, TrackingIdProvider, Tracking}},
      {ItemDeliverer, "ItemDeliverer", Plain, 13, {Logger, FileSystem, JsonRpc, TaskQueue, CuidProvider,
          TrackingIdProvider, Tracking, RootDirProvider, SessionKeyProvider, Livetask, UrlProvider, Time}},
      {JsonRpc, "JsonRpc", Plain, 9, {Logger, TaskQueue, Http, CorvelHttpHeaders, UrlProvider}},
      {LocalDatabaseManager, "LocalDatabaseManager", Plain, 12, {Logger, FileSystem, TaskQueue}},
      {KeyValueStoreManager, "KeyValueStoreManager", Plain, 16, {Logger, RootDirProvider, LocalDatabaseManager}},
      {CorvelConstantsEventBus, "CorvelConstantsEventBus", Plain, 3, {Logger, TaskQueue}},
      {CorvelDeviceIdTracker, "CorvelDeviceIdTracker", Android, 1, {Logger, TrackingIdProvider, Tracking,
          AndroidActivityProvider}},
      {CorvelHttpHeaders, "CorvelHttpHeaders", Plain, 2, {Logger, SessionKeyProvider, DeviceInfo}},
      {LevelApiClient, "LevelApiClient", Plain, 13, {Logger, TaskQueue, Downloader, FileSystem, Time, CuidProvider,
          Tracking, RootDirProvider, JsonRpc, UrlProvider}},
      {LevelMetadataApiClient, "LevelMetadataApiClient", Plain, 7, {FileSystem, RootDirProvider, Time, Logger, JsonRpc,
          UrlProvider, Tracking}},
      {Libzip, "Libzip", Excluded, 0, {Logger, FileSystem}},
      {LiveActivities, "LiveActivities", Plain, 8, {Logger, Tracking, Time, FileSystem, RootDirProvider}},
      {LifecycleTracking, "LifecycleTracking", Android, 2, {Logger, TrackingIdProvider, SignInSourceProvider,
          CuidProvider, DeviceInfo, Time, TaskQueue, FileSystem, RootDirProvider, Tracking, JsonRpc, UrlProvider,
          AndroidInfo, AndroidActivityProvider, AndroidLifecycle}},
      {Appsflyer, "Appsflyer", Android, 1, {Logger, CuidProvider, Tracking, TrackingIdProvider, TaskQueue,
          AndroidActivityProvider, AndroidLifecycle, FileSystem, RootDirProvider, Time}},
      {Livetask, "Livetask", Android, 9, {Logger, SessionKeyProvider, UrlProvider, Http, CorvelHttpHeaders, JsonRpc,
          Tracking, TaskQueue, AndroidLifecycle}},
      {LocalNotification, "LocalNotification", Android, 3, {Logger, Tracking, PrivacyAgeCompliance, Time, UrlLauncher,
          AndroidActivityProvider, AndroidLifecycle}},
      {Logger, "Logger", Plain, 2, {}},
      {Monitor, "Monitor", Plain, 31, {Logger, CuidProvider, TrackingIdProvider, DeviceInfo, Http, TaskQueue,
          UrlProvider}},
      {NamedEvents, "NamedEvents", Plain, 11, {Logger, TaskQueue}},
      {NativeSharing, "NativeSharing", Android, 4, {Logger, CuidProvider, FileSystem, RootDirProvider, Tracking,
          TaskQueue, AndroidActivityProvider, AndroidLifecycle}},
      {NotificationTokenProvider, "NotificationTokenProvider", Android, 7, {Logger, JsonRpc, CuidProvider,
          SessionKeyProvider, SignInSourceProvider, UrlProvider, DeviceInfo, Time, TrackingIdProvider, TaskQueue,
          AndroidLifecycle, AndroidActivityProvider, Tracking}},
      {PromotionsBraze, "PromotionsBraze", Android, 15, {Logger, TaskQueue, CuidProvider, Time, Tracking,
          TrackingIdProvider, FileSystem, RootDirProvider, NotificationTokenProvider, DeviceInfo, Livetask,
          AndroidActivityProvider, AndroidLifecycle, AndroidInfo}},
      {Varnu, "Varnu", Plain, 1, {Logger, UrlProvider, SessionKeyProvider, Http, TaskQueue, JsonRpc, CuidProvider,
          TrackingIdProvider, DeviceInfo, FileSystem}},
      {ComplianceHub, "ComplianceHub", Plain, 3, {Logger, CuidProvider, SessionKeyProvider, FileSystem, RootDirProvider,
          TaskQueue, Time, Tracking, DeviceInfo, PrivacyAgeCompliance, PrivacyAgeComplianceViews, TermsOfUseViews,
          PopupWebview, AttConsent, OtConsent, UrlProvider, JsonRpc}},
      {PlayerLookup, "PlayerLookup", Plain, 7, {Logger, TaskQueue, Downloader, RootDirProvider, JsonRpc, UrlProvider,
          IdentityInfoProvider, FileSystem}},
      {PopupGuard, "PopupGuard", Android, 3, {Logger, CuidProvider, DeviceInfo, Tracking, AndroidActivityProvider}},
      {PopupWebview, "PopupWebview", Android, 19, {Logger, DeviceInfo, Tracking, AndroidActivityProvider, Breadcrumb,
          TaskQueue, PopupGuard}},
      {PrivacyAgeCompliance, "PrivacyAgeCompliance", Android, 6, {Logger, CuidProvider, SessionKeyProvider, JsonRpc,
          TaskQueue, RootDirProvider, Tracking, FileSystem, UrlProvider, AndroidActivityProvider, DeviceInfo}},
      {PrivacyAgeComplianceViews, "PrivacyAgeComplianceViews", Plain, 5, {Logger, PopupWebview, PrivacyAgeCompliance,
          TaskQueue, DeviceInfo, Tracking, RootDirProvider, UrlLauncher, SessionKeyProvider, Time, CuidProvider,
          UrlProvider, TrackingIdProvider}},
      {PrivacyAndSecurity, "PrivacyAndSecurity", Plain, 1, {Logger, JsonRpc, TrackingIdProvider, DeviceInfo,
          UrlProvider, IdentityInfoProvider}},
      {RootDirProvider, "RootDirProvider", Plain, 6, {Logger}},
      {ServerTime, "ServerTime", Plain, 1, {Logger, JsonRpc, Time, UrlProvider}},
      {SessionKeyProvider, "SessionKeyProvider", Plain, 5, {Logger, IdentityInfoProvider}},
      {SignInSourceProvider, "SignInSourceProvider", Plain, 3, {Logger, TaskQueue, DeviceInfo, IdentityInfoProvider}},
      {SocialMessaging, "SocialMessaging", Excluded, 0, {Logger, UrlProvider, JsonRpc, SessionKeyProvider, TaskQueue}},
      {StoreBase, "StoreBase", Android, 6, {Logger, AndroidActivityProvider}},
      {Store, "Store", Plain, 10, {Logger, JsonRpc, TaskQueue, TrackingIdProvider, StoreBase, Tracking, UrlProvider,
          SessionKeyProvider}},
      {Economy, "Economy", Plain, 10, {Logger, TaskQueue, CuidProvider, TrackingIdProvider, Tracking, Inventory,
          Catalog, StoreBase, JsonRpc, UrlProvider, SessionKeyProvider}},
      {TaskQueue, "TaskQueue", Plain, 6, {Logger, Time}},
      {TermsOfUse, "TermsOfUse", Plain, 5, {Logger, DeviceInfo, JsonRpc, TrackingIdProvider, FileSystem,
          RootDirProvider, UrlProvider, CuidProvider, SessionKeyProvider, Cloudstorage}},
      {TermsOfUseViews, "TermsOfUseViews", Plain, 2, {Logger, TermsOfUse, DeviceInfo, Time, Tracking, RootDirProvider,
          FileSystem, CuidProvider, SessionKeyProvider, PopupWebview, UrlLauncher, TaskQueue}},
      {Time, "Time", Plain, 3, {Logger}},
      {Tracking, "Tracking", Plain, 4, {CuidProvider, IdentityInfoProvider, Logger, SignInSourceProvider,
          TrackingIdProvider, Time, TaskQueue, Http, CorvelHttpHeaders, JsonRpc, Grpc, SessionKeyProvider, UrlProvider,
          RootDirProvider, FileSystem, KeyValueStoreManager, LocalDatabaseManager}},
      {TrackingIdProvider, "TrackingIdProvider", Plain, 11, {Logger, DeviceInfo, CorvelHttpHeaders,
          KeyValueStoreManager}},
      {UrlLauncher, "UrlLauncher", Android, 1, {Logger, AndroidActivityProvider}},
      {UrlProvider, "UrlProvider", Plain, 8, {Logger}},
      {Grpc, "Grpc", Excluded, 0, {}},
  }};
  // clang-format on
}();

constexpr const ModuleInfo& InfoOf(ModuleId id) {
  return moduleTable[static_cast<size_t>(id)];
}

static_assert(std::all_of(moduleTable.begin(), moduleTable.end(),
                          [](const ModuleInfo& row) { return &InfoOf(row.id) == &row; }),
              "The table stands in the order of the ids.");

// "json_rpc", as in the names of the module's entry points.
std::string SnakeNameOf(ModuleId id);

}  // namespace native
