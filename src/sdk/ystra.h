#pragma once

#include <deque>
#include <string>

#include "base/routine.h"
#include "engine/core/object.h"
#include "sdk/startup/instantiator.h"
#include "sdk/startup/metrics_util.h"

namespace sdk {

class YstraRunConfiguration;
struct IAbTest;
struct IAds;
struct IAndroidLifecycle;
struct IBreadcrumb;
struct ICatalog;
struct IClaims;
struct IComplianceHub;
struct ICrashReporter;
struct IDeeplinks;
struct IDeviceInfo;
struct IEconomy;
struct IFirebaseAnalytics;
struct IForcedGameUpdate;
struct IGuilds;
struct IHelpCenter;
struct IIdentity;
struct IIdentityInfoProvider;
struct IIdentityViewsController;
struct IInventory;
struct IItemDeliverer;
struct IJsonRpc;
struct ILifecycleTracking;
struct ILivetask;
struct ILocalNotification;
struct INativeSharing;
struct INotificationTokenProvider;
struct IPromotionsBraze;
struct ISessionKeyProvider;
struct IStore;
struct ITaskQueue;
struct ITracking;

// The one object through which the game reaches the native SDK library. Main thread only.
class Ystra {
 public:
  // Registers the modules that the configuration switches on, and creates none.
  explicit Ystra(engine::Ref<YstraRunConfiguration> runtimeConfiguration);
  ~Ystra();

  using OnError = std::function<void(const std::string&)>;
  // Creates the modules that don't wait for their first use. The first failure goes to `onError` and ends it.
  base::Routine InstantiateModules(OnError onError);
  // Does a part of the creation. False if it has failed, which `onError` is told.
  static bool Attempt(const std::function<void()>& work, const OnError& onError);

  // Disposes all modules, the last created first, and drops every registered callback.
  void Destroy();

  // Creates the module if need be, with all that it needs; null when it is switched off, and after `Destroy`.
  IYstraModule* GetModule(ModuleId id);

  // `GetModule`, for the modules that have operations.
  IAbTest* AbTest();
  IAds* Ads();
  IAndroidLifecycle* AndroidLifecycle();
  IBreadcrumb* Breadcrumb();
  ICatalog* Catalog();
  IClaims* Claims();
  IComplianceHub* ComplianceHub();
  ICrashReporter* CrashReporter();
  IDeeplinks* Deeplinks();
  IDeviceInfo* DeviceInfo();
  IEconomy* Economy();
  IFirebaseAnalytics* FirebaseAnalytics();
  IForcedGameUpdate* ForcedGameUpdate();
  IGuilds* Guilds();
  IHelpCenter* HelpCenter();
  IIdentity* Identity();
  IIdentityInfoProvider* IdentityInfoProvider();
  IIdentityViewsController* IdentityViewsController();
  IInventory* Inventory();
  IItemDeliverer* ItemDeliverer();
  IJsonRpc* JsonRpc();
  ILifecycleTracking* LifecycleTracking();
  ILivetask* Livetask();
  ILocalNotification* LocalNotification();
  INativeSharing* NativeSharing();
  INotificationTokenProvider* NotificationTokenProvider();
  IPromotionsBraze* PromotionsBraze();
  ISessionKeyProvider* SessionKeyProvider();
  IStore* Store();
  ITaskQueue* TaskQueue();
  ITracking* Tracking();

  bool IsModuleInitialized(ModuleId id) const { return instantiator.IsModuleInitialized(id); }
  void EarlyDispose(ModuleId id) { instantiator.EarlyDispose(id); }
  const std::string& ServerUrl() const { return serverUrl; }
  MetricsUtil& Metrics() { return metrics; }

  bool IsLastSessionCrashed = false;

 private:
  void RegisterModules();

  engine::Ref<YstraRunConfiguration> runtimeConfiguration;
  std::string serverUrl;
  MetricsUtil metrics;
  YstraInstantiator instantiator;
  std::deque<ModuleId> eagerInstantiationQueue;
  NativeAllocationsHandler assertHandler;
  bool isDestroyed = false;
};

}  // namespace sdk
