/*
 * Gives the game typed access to the modules. Each accessor asks GetModule for one id, which
 * creates the module on first use, and casts the result to that module's interface. The cast is
 * checked at run time, so an absent module and one without the interface both come back as null.
 * GetModule catches nothing, so an error during creation reaches the caller as an exception. The
 * cast needs the complete interface type, which is why a new accessor also needs its module's
 * header here; ystra.h only declares the names.
 */
#include "sdk/commerce/catalog.h"
#include "sdk/commerce/claims.h"
#include "sdk/commerce/economy.h"
#include "sdk/commerce/inventory.h"
#include "sdk/commerce/item_deliverer.h"
#include "sdk/commerce/store.h"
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
#include "sdk/ystra.h"

namespace sdk {

IAbTest* Ystra::AbTest() {
  return dynamic_cast<IAbTest*>(GetModule(ModuleId::AbTest));
}

IAds* Ystra::Ads() {
  return dynamic_cast<IAds*>(GetModule(ModuleId::Ads));
}

IAndroidLifecycle* Ystra::AndroidLifecycle() {
  return dynamic_cast<IAndroidLifecycle*>(GetModule(ModuleId::AndroidLifecycle));
}

// Null after an early disposal of the module: asking again does not bring it back.
IBreadcrumb* Ystra::Breadcrumb() {
  return dynamic_cast<IBreadcrumb*>(GetModule(ModuleId::Breadcrumb));
}

IComplianceHub* Ystra::ComplianceHub() {
  return dynamic_cast<IComplianceHub*>(GetModule(ModuleId::ComplianceHub));
}

// If Breadcrumb has been disposed before this creates the module, the crash reporter is built with
// null in its place.
ICrashReporter* Ystra::CrashReporter() {
  return dynamic_cast<ICrashReporter*>(GetModule(ModuleId::CrashReporter));
}

IDeeplinks* Ystra::Deeplinks() {
  return dynamic_cast<IDeeplinks*>(GetModule(ModuleId::Deeplinks));
}

IDeviceInfo* Ystra::DeviceInfo() {
  return dynamic_cast<IDeviceInfo*>(GetModule(ModuleId::DeviceInfo));
}

IFirebaseAnalytics* Ystra::FirebaseAnalytics() {
  return dynamic_cast<IFirebaseAnalytics*>(GetModule(ModuleId::FirebaseAnalytics));
}

// Called before InstantiateModules, this also creates the modules that the update check needs, and
// the application version is read from the settings at that moment.
IForcedGameUpdate* Ystra::ForcedGameUpdate() {
  return dynamic_cast<IForcedGameUpdate*>(GetModule(ModuleId::ForcedGameUpdate));
}

IGuilds* Ystra::Guilds() {
  return dynamic_cast<IGuilds*>(GetModule(ModuleId::Guilds));
}

IHelpCenter* Ystra::HelpCenter() {
  return dynamic_cast<IHelpCenter*>(GetModule(ModuleId::HelpCenter));
}

IIdentity* Ystra::Identity() {
  return dynamic_cast<IIdentity*>(GetModule(ModuleId::Identity));
}

IIdentityInfoProvider* Ystra::IdentityInfoProvider() {
  return dynamic_cast<IIdentityInfoProvider*>(GetModule(ModuleId::IdentityInfoProvider));
}

IIdentityViewsController* Ystra::IdentityViewsController() {
  return dynamic_cast<IIdentityViewsController*>(GetModule(ModuleId::IdentityViewsController));
}

// A pointer fetched before Destroy can still be asked afterwards whether its native instance is
// available, and says no. A new call returns null.
IJsonRpc* Ystra::JsonRpc() {
  return dynamic_cast<IJsonRpc*>(GetModule(ModuleId::JsonRpc));
}

ILifecycleTracking* Ystra::LifecycleTracking() {
  return dynamic_cast<ILifecycleTracking*>(GetModule(ModuleId::LifecycleTracking));
}

ILivetask* Ystra::Livetask() {
  return dynamic_cast<ILivetask*>(GetModule(ModuleId::Livetask));
}

ILocalNotification* Ystra::LocalNotification() {
  return dynamic_cast<ILocalNotification*>(GetModule(ModuleId::LocalNotification));
}

INativeSharing* Ystra::NativeSharing() {
  return dynamic_cast<INativeSharing*>(GetModule(ModuleId::NativeSharing));
}

INotificationTokenProvider* Ystra::NotificationTokenProvider() {
  return dynamic_cast<INotificationTokenProvider*>(GetModule(ModuleId::NotificationTokenProvider));
}

IPromotionsBraze* Ystra::PromotionsBraze() {
  return dynamic_cast<IPromotionsBraze*>(GetModule(ModuleId::PromotionsBraze));
}

ISessionKeyProvider* Ystra::SessionKeyProvider() {
  return dynamic_cast<ISessionKeyProvider*>(GetModule(ModuleId::SessionKeyProvider));
}

// The queue's ProcessTasks has to be called again and again for the library to proceed; the test
// fixture does so once per pumped frame.
ITaskQueue* Ystra::TaskQueue() {
  return dynamic_cast<ITaskQueue*>(GetModule(ModuleId::TaskQueue));
}

ITracking* Ystra::Tracking() {
  return dynamic_cast<ITracking*>(GetModule(ModuleId::Tracking));
}

// With lazy initialization the first call creates the catalog, and later calls return the same
// pointer.
ICatalog* Ystra::Catalog() {
  return dynamic_cast<ICatalog*>(GetModule(ModuleId::Catalog));
}

IClaims* Ystra::Claims() {
  return dynamic_cast<IClaims*>(GetModule(ModuleId::Claims));
}

// Null unless the settings switch the economy on with InitializeEconomy.
IEconomy* Ystra::Economy() {
  return dynamic_cast<IEconomy*>(GetModule(ModuleId::Economy));
}

IInventory* Ystra::Inventory() {
  return dynamic_cast<IInventory*>(GetModule(ModuleId::Inventory));
}

IItemDeliverer* Ystra::ItemDeliverer() {
  return dynamic_cast<IItemDeliverer*>(GetModule(ModuleId::ItemDeliverer));
}

IStore* Ystra::Store() {
  return dynamic_cast<IStore*>(GetModule(ModuleId::Store));
}

}  // namespace sdk
