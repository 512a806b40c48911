/*
 * Holds the settings from which the SDK's modules are registered and created, with the defaults
 * that apply until something changes them. FactoriesFor reads the module switches first and
 * registers factories for what they allow; other values travel from there into the module configs.
 * Some are copied during that registration, others are read through a reference when the module is
 * created, so the object has to outlive the factories.
 */
#pragma once

#include "engine_support/startup/configuration_provider.h"
#include "native/commerce/economy.h"
#include "native/commerce/store.h"
#include "native/modules/basics.h"
#include "native/modules/compliance_hub.h"
#include "native/modules/identity.h"
#include "native/modules/json_rpc.h"
#include "native/modules/monitoring.h"
#include "native/modules/promotions.h"
#include "sdk/ystra_module.h"

namespace sdk {

// The numbers are positions in the list, not Graph API versions: 16 is stored as 0 and 22 as 1, so
// a version number must not be cast to this type.
ENUM(IdentityFacebookGraphApiVersion, YSTRA_IDENTITY_FACEBOOK_GRAPH_API_V16 = 0,
     YSTRA_IDENTITY_FACEBOOK_GRAPH_API_V22 = 1)
ENUM(IdentityFacebookSdkPermission, YSTRA_IDENTITY_FACEBOOK_SDK_PERMISSION_PUBLIC_PROFILE = 0,
     YSTRA_IDENTITY_FACEBOOK_SDK_PERMISSION_FRIENDS = 1, YSTRA_IDENTITY_FACEBOOK_SDK_PERMISSION_EMAIL = 2,
     YSTRA_IDENTITY_FACEBOOK_SDK_PERMISSION_BIRTHDAY = 3, YSTRA_IDENTITY_FACEBOOK_SDK_PERMISSION_GENDER = 4,
     YSTRA_IDENTITY_FACEBOOK_SDK_PERMISSION_PUBLISH = 5, YSTRA_IDENTITY_FACEBOOK_SDK_PERMISSION_UNKNOWN = 6)

// Which modules of the SDK there are, and how they are set up; assets/config/ystra_run_configuration.asset. A change
// counts only if it comes before the facade reads the setting. An empty `ServerUrl` means the embedded game server.
class YstraRunConfiguration : public engine_support::BaseGameConfig {
 public:
  static void Describe(base::Describing<YstraRunConfiguration>& type);

  // Push notifications come with the promotions module: setting them up switches it on.
  bool SetupNotificationsPushIos() const { return InitializePromotionsBraze && setupNotificationsIos; }
  bool SetupNotificationsPushAndroid() const { return InitializePromotionsBraze && setupNotificationsAndroid; }
  void SetSetupNotificationsPushIos(bool isOn);
  void SetSetupNotificationsPushAndroid(bool isOn);

  // General, endpoints and folders
  std::string ServerUrl;
  std::string EventSourceUrl;
  // Set it before FactoriesFor runs: the ads config copies it there, while identity, the HTTP
  // headers and the help centre read it when they are created, so a change in between would leave
  // the modules with different ids.
  int32_t CorvelAppId = 0;
  std::string ProjectId;
  // Joined to the engine's data folder, with `cache`, `synced` and `nonSynced` made below it;
  // copied when the storage factories are registered. If empty, the three land directly in the
  // data folder.
  std::string YstraFolder;
  std::string SSLCertificate;
  std::string DirectMessageEndpoint;
  std::string AvatarUploadEndpoint;
  std::string ContactFormEndpoint;
  std::string SharelogEndpoint;
  std::string VarnuCollectorEndpoint;
  std::string VarnuCollectorApiKey;

  // Start-up and logging
  bool UseLazyInitialization = false;
  bool InitializeWithYield = false;
  native::LoggerLevel LoggerLevel = native::LoggerLevel::YSTRA_LOGGER_TRACE;
  bool UseExperimentalLogger = false;
  bool UseExperimentalAssert = false;

  // Module switches
  bool InitializeOtConsent = false;
  // Brings in more than the ads: OtConsent and AttConsent are registered with it, even if
  // InitializeOtConsent is off.
  bool InitializeAdsModule = false;
  bool InitializeLifecycleTracking = false;
  bool InitializeClaims = false;
  // One of the switches whose factory only throws: creating the module fails with an error that
  // names the build directive. The others are InitializeFriendship, InitializeIdentityFacebook,
  // InitializeIdentityHub, InitializeLibzip and InitializeSocialMessaging.
  bool InitializeCompetitivePlay = false;
  bool InitializeFirebaseAnalytics = false;
  bool InitializeForcedGameUpdate = false;
  bool InitializeFriendship = false;
  bool InitializeGuilds = false;
  bool InitializeHealthMonitor = false;
  bool InitializeIdentityFacebook = false;
  bool InitializeIdentityHub = false;
  bool InitializeInventory = false;
  bool InitializeItemDelieverer = false;
  bool InitializeLevelApi = false;
  bool InitializeLibzip = false;
  bool InitializeLiveActivities = false;
  bool InitializeAppsflyer = false;
  bool InitializeNativeSharing = false;
  bool InitializeNotificationTokenProvider = false;
  // Decides on the promotions factory and on both push getters above, which answer false without
  // it even if their own flag is on.
  bool InitializePromotionsBraze = false;
  bool InitializeSocialMessaging = false;
  // Registers two modules, StoreBase and Store, both lazy; the economy below has a separate switch
  // and is registered as eager.
  bool InitializeStoreModule = false;
  bool InitializeEconomy = false;
  bool InitializeTermsOfUse = false;

  // Time-outs, task queue and transport
  int64_t NetworkMonitorTimeoutInterval = 300000;
  int64_t DownloadContentTimeoutInterval = 300000;
  // Keep it at zero or above, because the task queue's factory casts it to an unsigned number of
  // the same width.
  int32_t TaskQueueProcessTasksTimeLimit = 0;
  int64_t JsonRpcRequestTimeout = 60000;
  // Works beside a byte limit of 131072 that is not a setting; both are fixed in the JSON-RPC
  // config when its factory is registered.
  uint32_t JsonRpcBatchSize = 25;
  JsonRpcCompressionOption JsonRpcCompressionEnabled = JsonRpcCompressionOption::YSTRA_JSON_RPC_COMPRESSION_ON;
  uint64_t GuildsCacheSize = 0;

  // Identity
  bool IdentityModuleRetriesByDefault = false;
  int64_t IdentityModuleRetryInterval = 200;
  // Belongs to the identity module alone and is read at its creation. The info provider has its
  // own mode below, which is copied at registration, so changing one leaves the other as it was.
  native::IdentityCloudstorageAccessMode IdentityCloudstorageAccessMode =
      native::IdentityCloudstorageAccessMode::YSTRA_IDENTITY_CLOUDSTORAGE_NONE;
  bool IdentityMigrationEnabled = false;
  bool IdentitySessionKeyCacheEnabled = false;
  bool IdentityInfoProviderPersistenceEnabled = false;
  native::IdentityCloudstorageAccessMode IdentityInfoProviderCloudstorageAccessMode =
      native::IdentityCloudstorageAccessMode::YSTRA_IDENTITY_CLOUDSTORAGE_NONE;
  int32_t IdentityHubRetryTimeMs = 200;
  bool IdentityHubSessionKeyCacheEnabled = false;
  std::string IdentityHubViewsUrl = "webviews/corvel-account-html-views/index.html";
  bool IdentityHubPreloadIdentityViews = true;
  bool IdentityHubEnableAvatarUpload = false;
  std::string IdentityHubAvatarUploadDeeplinkUrl;
  std::string IdentityHubAvatarUploadDeeplinkHandler;
  int32_t IdentityHubEmailVerificationRemindMeLaterLimit = 2;
  std::vector<IdentityAuthenticationMethod> IdentityHubAvailableAuthenticationMethods = {
      IdentityAuthenticationMethod::YSTRA_IDENTITY_AUTHENTICATION_SIGNUP_TOKEN,
      IdentityAuthenticationMethod::YSTRA_IDENTITY_AUTHENTICATION_EMAIL_AND_PASSWORD};
  bool IdentityViewsControllerEnableAvatarUpload = false;
  std::string IdentityViewsControllerAvatarUploadDeeplinkUrl;
  std::string IdentityViewsControllerAvatarUploadDeeplinkHandler;
  bool TermsOfUseCloudstorageEnabled = false;

  // Facebook
  Text FacebookAppId;
  Text FacebookDisplayName;
  Text FacebookClientToken;
  Text FacebookRedirectUrl;
  IdentityFacebookGraphApiVersion FacebookGraphApiVersion =
      IdentityFacebookGraphApiVersion::YSTRA_IDENTITY_FACEBOOK_GRAPH_API_V16;
  std::vector<IdentityFacebookSdkPermission> FacebookDefaultPermissions;

  // Ads and consent
  Text AdsApplicationID;
  Text AdsGADApplicationIdentifier;
  bool AdsOptimizeGMAInitialization = true;
  bool AdsOptimizeGMAAdLoading = true;
  std::string MediationApiKeyIos;
  std::string MediationApiKeyAndroid;
  std::string OneTrustUrlIos;
  // Copied together with OneTrustAppIdAndroid into the consent config at registration, if
  // InitializeOtConsent or InitializeAdsModule is on.
  std::string OneTrustUrlAndroid;
  std::string OneTrustAppIdIos;
  std::string OneTrustAppIdAndroid;

  // Compliance and help centre
  native::ComplianceHubRestrictionType ComplianceHubRestrictionType =
      native::ComplianceHubRestrictionType::YSTRA_COMPLIANCE_HUB_RESTRICTION_TYPE_PARTIAL;
  native::ComplianceHubRestrictionRepeat ComplianceHubRestrictionRepeat =
      native::ComplianceHubRestrictionRepeat::YSTRA_COMPLIANCE_HUB_RESTRICTION_REPEAT_ONLY_ONCE;
  uint32_t ComplianceHubAgeGateDelayTimeMs = 500;
  // This and the four switches that follow are handed over by position in this same order, so a
  // new one has to be added in ComplianceHubConfigOf too.
  bool ComplianceHubRtbfEnabled = true;
  bool ComplianceHubAgeGateEnabled = true;
  bool ComplianceHubTouEnabled = true;
  bool ComplianceHubAttEnabled = true;
  bool ComplianceHubOtConsentEnabled = true;
  PrivacyAgeComplianceAndroidForcedScenario ComplianceHubDebugAndroid =
      PrivacyAgeComplianceAndroidForcedScenario::YSTRA_PRIVACY_AGE_COMPLIANCE_ANDROID_FORCED_SCENARIO_NONE;
  PrivacyAgeComplianceAmazonForcedScenario ComplianceHubDebugAmazon =
      PrivacyAgeComplianceAmazonForcedScenario::YSTRA_PRIVACY_AGE_COMPLIANCE_AMAZON_FORCED_SCENARIO_NONE;
  PrivacyAgeComplianceSamsungForcedScenario ComplianceHubDebugSamsung =
      PrivacyAgeComplianceSamsungForcedScenario::YSTRA_PRIVACY_AGE_COMPLIANCE_SAMSUNG_FORCED_SCENARIO_NONE;
  PrivacyAgeComplianceIosForceEligibleOverride ComplianceHubDebugIos =
      PrivacyAgeComplianceIosForceEligibleOverride::YSTRA_PRIVACY_AGE_COMPLIANCE_IOS_FORCE_ELIGIBLE_OVERRIDE_DISABLED;
  int64_t PrivacyAgeComplicanceDeliveryRetryIntervalMilliseconds = 0;
  int32_t PrivacyAgeComplicanceDeliveryRetryCount = 0;
  Text DeleteAccountArticleParam;
  Text DeleteAccountSectionParam;
  Text AdaHandleParam;

  // Inventory, store and economy
  std::string InventoryRegistryPath;
  // Copied when the store's factory is registered. The economy does not look at it and has
  // EconomyTransactionsType instead.
  bool StoreUseTestTransactions = false;
  bool StoreNonNativePurchasesEnable = false;
  std::string StoreNonNativePurchasesPublicKey;
  StoreAppChargeEnvironment StoreAppChargeEnvironmentValue =
      StoreAppChargeEnvironment::YSTRA_STORE_APP_CHARGE_ENVIRONMENT_SANDBOX;
  native::EconomyTransactionsType EconomyTransactionsType =
      native::EconomyTransactionsType::YSTRA_ECONOMY_TRANSACTIONS_TYPE_PRODUCTION;
  native::EconomyExternalPurchasesPolicy EconomyExternalPurchasesPolicy =
      native::EconomyExternalPurchasesPolicy::YSTRA_ECONOMY_EXTERNAL_PURCHASES_POLICY_DISABLED;
  bool EconomyStoreCountryReportingEnabled = false;
  bool EconomyNonNativePurchasesEnable = false;
  std::string EconomyNonNativePurchasesPublicKey;
  // Starts in the sandbox although EconomyTransactionsType starts in production: the two are
  // independent, and changing one does not move the other.
  EconomyAppchargeEnvironment EconomyAppchargeEnvironmentValue =
      EconomyAppchargeEnvironment::YSTRA_ECONOMY_APPCHARGE_ENVIRONMENT_SANDBOX;

  // Level API
  Text LevelApiNamePersistence;
  Text LevelApiNameRepositoryPersistence;
  Text LevelApiNameContext;
  Text LevelApiRepositoryRoot;
  int64_t LevelApiTimeToKeepLevel = 720;
  bool LevelApiRespectIgnoreList = false;
  bool LevelApiUseSharedRepositoryPersistence = false;
  // A lifetime of its own: it starts at the same 720 as LevelApiTimeToKeepLevel, but raising that
  // one leaves this at 720.
  int64_t LevelMetadataApiTimeToKeepMetadata = 720;
  bool LevelMetadataApiLoadPersistenceOnInit = false;

  // Popup guard, forced update and telemetry
  std::string PopupGuardMessage;
  std::string PopupGuardTitle;
  std::string PopupGuardButtonText;
  bool PopupGuardIsBlocking = true;
  // Empty means the app's own version. It is read when the forced update module is created, so a
  // version has to be named before that.
  std::string ForcedGameUpdateApplicationVersion;
  uint32_t VarnuFetchQueryInterval = 60;
  native::VarnuQueryMode VarnuQueryMode = native::VarnuQueryMode::YSTRA_VARNU_QUERY_MODE_ONLINE;
  native::VarnuExportMode VarnuExportMode = native::VarnuExportMode::YSTRA_VARNU_EXPORT_MODE_ONLINE;

  // Promotions, analytics and attribution
  bool pFirebaseAnalyticsDebugLogs = false;
  std::string pBrazeHostName;
  // Holds 0 to 255; assigning 300 would store 44, since only the low eight bits are kept.
  uint8_t pBrazeMinIgpTriggerInterval = 0;
  int32_t pBrazeSessionTimeoutDuration = 0;
  PromotionsBrazeIgpOrientation pBrazeIgpOrientation =
      PromotionsBrazeIgpOrientation::YSTRA_PROMOTIONS_BRAZE_IGP_ORIENTATION_NONE;
  bool pBrazeEnableAnimation = false;
  int64_t pBrazeTriggerResponseTimeout = 0;
  std::string pBrazeIosApiKey;
  bool pBrazeDebugLogs = false;
  bool pBrazeEnableHtmlErrorMonitor = false;
  std::string pBrazeRestApiKey;
  bool pBrazeForegroundPushAllowed = false;
  bool pBrazeEnableHtmlBridge = false;
  // Read with pBrazeHostName when the promotions module is created; the other settings passed to
  // that module are copied at registration.
  std::string pBrazeAndroidApiKey;
  std::string pBrazeAndroidFirebaseSenderId;
  uint32_t pBrazeAndroidNotificationAccentColor = 0;
  std::string pBrazeAndroidNotificationSmallIconDrawable;
  std::string pBrazeAndroidNotificationBigIconDrawable;
  bool pBrazeAndroidNotificationEnableHtmlContent = false;
  std::string AppsflyerApiKey;
  std::string AppsflyerAppleAppId;
  bool AppsflyerDebugLogs = false;

 private:
  bool setupNotificationsIos = false;
  bool setupNotificationsAndroid = false;
};

}  // namespace sdk
