// The modules that the game creates and never calls.

#include "native/modules/basics.h"
#include "native/modules/identity.h"
#include "native/modules/monitoring.h"
#include "native/modules/notifications.h"
#include "native/modules/privacy.h"
#include "native/modules/social.h"
#include "native/modules/tracking.h"
#include "stand_ins/sdk/module.h"

namespace stand_ins {

EXPORT_MODULE(Passive<ActionCodeApi>, action_code)
EXPORT_MODULE(Passive<AndroidActivityProviderApi>, android_activity_provider)
EXPORT_MODULE(Passive<AndroidInfoApi>, android_info)
EXPORT_MODULE(Passive<AppVersionNotifierApi>, app_version_notifier)
EXPORT_ANDROID_MODULE(Passive<AppsflyerApi>, appsflyer)
EXPORT_MODULE(Passive<AttConsentApi>, att_consent)
EXPORT_ANDROID_MODULE(Passive<CloudstorageApi>, cloudstorage)
EXPORT_MODULE(Passive<CorvelConstantsEventBusApi>, corvel_constants_event_bus)
EXPORT_ANDROID_MODULE(Passive<CorvelDeviceIdTrackerApi>, corvel_device_id_tracker)
EXPORT_MODULE(Passive<CorvelHttpHeadersApi>, corvel_http_headers)
EXPORT_MODULE(Passive<CuidProviderApi>, cuid_provider)
EXPORT_MODULE(Passive<DownloaderApi>, downloader)
EXPORT_ANDROID_MODULE(Passive<FileSystemApi>, file_system)
EXPORT_MODULE(Passive<HealthMonitorApi>, health_monitor)
EXPORT_MODULE(Passive<HttpApi>, http)
EXPORT_MODULE(Passive<IdentityEmailPasswordApi>, identity_email_password)
EXPORT_MODULE(Passive<KeyValueStoreManagerApi>, key_value_store_manager)
EXPORT_MODULE(Passive<LevelApiClientApi>, level_api_client)
EXPORT_MODULE(Passive<LevelMetadataApiClientApi>, level_metadata_api_client)
EXPORT_MODULE(Passive<LiveActivitiesApi>, live_activities)
EXPORT_MODULE(Passive<LocalDatabaseManagerApi>, local_database_manager)
EXPORT_MODULE(Passive<LoggerApi>, logger)
EXPORT_MODULE(Passive<MonitorApi>, monitor)
EXPORT_MODULE(Passive<NamedEventsApi>, named_events)
EXPORT_ANDROID_MODULE(Passive<OtConsentApi>, ot_consent)
EXPORT_MODULE(Passive<PlayerLookupApi>, player_lookup)
EXPORT_ANDROID_MODULE(Passive<PopupGuardApi>, popup_guard)
EXPORT_ANDROID_MODULE(Passive<PopupWebviewApi>, popup_webview)
EXPORT_ANDROID_MODULE(Passive<PrivacyAgeComplianceApi>, privacy_age_compliance)
EXPORT_MODULE(Passive<PrivacyAgeComplianceViewsApi>, privacy_age_compliance_views)
EXPORT_MODULE(Passive<PrivacyAndSecurityApi>, privacy_and_security)
EXPORT_MODULE(Passive<ServerTimeApi>, server_time)
EXPORT_MODULE(Passive<SignInSourceProviderApi>, sign_in_source_provider)
EXPORT_MODULE(Passive<TermsOfUseApi>, terms_of_use)
EXPORT_MODULE(Passive<TermsOfUseViewsApi>, terms_of_use_views)
EXPORT_MODULE(Passive<TimeApi>, time)
EXPORT_MODULE(Passive<TrackingIdProviderApi>, tracking_id_provider)
EXPORT_ANDROID_MODULE(Passive<UrlLauncherApi>, url_launcher)
EXPORT_MODULE(Passive<UrlProviderApi>, url_provider)
EXPORT_MODULE(Passive<VarnuApi>, varnu)

}  // namespace stand_ins
