// Sizes that the library's interface fixes and that no other file looks at. There is nothing to run here.

#include "native/module_table.h"
#include "native/modules/spare_records.h"

namespace native {
namespace {

using enum ModuleId;

// The size of a module's native record: the state at its head, then one function pointer for each
// slot. As the head is the same for all modules, two sizes differ only by their slot counts.
constexpr size_t RecordSizeOf(ModuleId id) {
  return sizeof(ModuleState) + InfoOf(id).slotCount * sizeof(AnyFunction);
}

// A failing line stops the build, so a changed slotCount in the module table cannot go unnoticed.
// With eight-byte pointers one slot more or less moves the size by 8. Only the number of slots is
// checked: swapping two of them, or changing a signature, leaves the size as it was.
static_assert(RecordSizeOf(AbTest) == 64);
static_assert(RecordSizeOf(ActionCode) == 48);
static_assert(RecordSizeOf(Ads) == 328);
static_assert(RecordSizeOf(Appsflyer) == 24);
static_assert(RecordSizeOf(AttConsent) == 40);
static_assert(RecordSizeOf(ComplianceHub) == 40);
static_assert(RecordSizeOf(CorvelConstantsEventBus) == 40);
static_assert(RecordSizeOf(CorvelDeviceIdTracker) == 24);
static_assert(RecordSizeOf(CorvelHttpHeaders) == 32);
static_assert(RecordSizeOf(CuidProvider) == 40);
static_assert(RecordSizeOf(Deeplinks) == 120);
static_assert(RecordSizeOf(DeviceInfo) == 168);
static_assert(RecordSizeOf(FileSystem) == 224);
static_assert(RecordSizeOf(FirebaseAnalytics) == 64);
static_assert(RecordSizeOf(ForcedGameUpdate) == 40);
// The largest record here. Against the 24 bytes of Appsflyer it has (392 - 24) / 8 = 46 more
// slots.
static_assert(RecordSizeOf(Guilds) == 392);
static_assert(RecordSizeOf(HealthMonitor) == 56);
static_assert(RecordSizeOf(HelpCenter) == 24);
static_assert(RecordSizeOf(Http) == 48);
static_assert(RecordSizeOf(Identity) == 200);
static_assert(RecordSizeOf(IdentityEmailPassword) == 104);
static_assert(RecordSizeOf(IdentityInfoProvider) == 112);
static_assert(RecordSizeOf(IdentityViewsController) == 128);
static_assert(RecordSizeOf(JsonRpc) == 88);
static_assert(RecordSizeOf(KeyValueStoreManager) == 144);
static_assert(RecordSizeOf(LevelApiClient) == 120);
static_assert(RecordSizeOf(LevelMetadataApiClient) == 72);
static_assert(RecordSizeOf(LifecycleTracking) == 32);
static_assert(RecordSizeOf(LiveActivities) == 80);
static_assert(RecordSizeOf(Livetask) == 88);
static_assert(RecordSizeOf(LocalDatabaseManager) == 112);
static_assert(RecordSizeOf(LocalNotification) == 40);
static_assert(RecordSizeOf(Logger) == 32);
static_assert(RecordSizeOf(Monitor) == 264);
static_assert(RecordSizeOf(NamedEvents) == 104);
static_assert(RecordSizeOf(NativeSharing) == 48);
static_assert(RecordSizeOf(NotificationTokenProvider) == 72);
static_assert(RecordSizeOf(OtConsent) == 136);
static_assert(RecordSizeOf(PlayerLookup) == 72);
static_assert(RecordSizeOf(PopupGuard) == 40);
static_assert(RecordSizeOf(PopupWebview) == 168);
static_assert(RecordSizeOf(PrivacyAgeCompliance) == 64);
static_assert(RecordSizeOf(PrivacyAgeComplianceViews) == 56);
static_assert(RecordSizeOf(PrivacyAndSecurity) == 24);
static_assert(RecordSizeOf(PromotionsBraze) == 136);
static_assert(RecordSizeOf(RootDirProvider) == 64);
static_assert(RecordSizeOf(ServerTime) == 24);
static_assert(RecordSizeOf(SessionKeyProvider) == 56);
static_assert(RecordSizeOf(SignInSourceProvider) == 40);
// Four slots more than StoreBase, as (96 - 64) / 8 = 4. Slot numbers that StoreApi skips still
// take up room if slotCount includes them, so the number of its SLOT lines does not give this
// size.
static_assert(RecordSizeOf(Store) == 96);
static_assert(RecordSizeOf(StoreBase) == 64);
static_assert(RecordSizeOf(TaskQueue) == 64);
static_assert(RecordSizeOf(TermsOfUse) == 56);
static_assert(RecordSizeOf(TermsOfUseViews) == 32);
static_assert(RecordSizeOf(Time) == 40);
static_assert(RecordSizeOf(Tracking) == 48);
static_assert(RecordSizeOf(UrlLauncher) == 24);
static_assert(RecordSizeOf(UrlProvider) == 80);
static_assert(RecordSizeOf(Varnu) == 24);

}  // namespace
}  // namespace native
