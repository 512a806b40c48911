/*
 * Describes the run configuration as a table of keys, each tied to one member of
 * YstraRunConfiguration, and then declares the type as a data asset. Two setters follow, which
 * link the push setup of each platform to the promotions module. The table and the setters work on
 * the same members, but only the setters carry that link. Keys and members often differ in
 * wording, so both need checking when a setting is added or looked up.
 */
#include "sdk/run_configuration.h"

#include "engine/core/registry.h"

namespace sdk {

// Each Add takes a pointer to the member as a template argument and the key as plain text. A
// misspelt or removed member therefore fails to compile, while a misspelt key does not. Renaming a
// member leaves its key as it was, and the other way round.
DESCRIBE(YstraRunConfiguration) {
  using Settings = YstraRunConfiguration;
  // BaseGameConfig is named as the base here, so the lines below list the members reached through
  // YstraRunConfiguration itself.
  type.From<BaseGameConfig>();
  type.Add<&Settings::ServerUrl>("serverUrl");
  type.Add<&Settings::EventSourceUrl>("eventSourceUrl");
  type.Add<&Settings::CorvelAppId>("corvelAppId");
  type.Add<&Settings::ProjectId>("projectId");
  type.Add<&Settings::YstraFolder>("ystraFolder");
  type.Add<&Settings::SSLCertificate>("sslCertificate");
  type.Add<&Settings::DirectMessageEndpoint>("directMessageEndpoint");
  type.Add<&Settings::AvatarUploadEndpoint>("avatarUploadEndpoint");
  type.Add<&Settings::ContactFormEndpoint>("contactFormEndpoint");
  type.Add<&Settings::SharelogEndpoint>("sharelogEndpoint");
  type.Add<&Settings::VarnuCollectorEndpoint>("varnuCollectorEndpoint");
  type.Add<&Settings::VarnuCollectorApiKey>("varnuCollectorApiKey");
  type.Add<&Settings::UseLazyInitialization>("useLazyInitialization");
  // The key ends in a plural that the member lacks. Data must use initializeWithYields.
  type.Add<&Settings::InitializeWithYield>("initializeWithYields");
  type.Add<&Settings::LoggerLevel>("loggerLevel");
  type.Add<&Settings::UseExperimentalLogger>("useExperimentalLogger");
  type.Add<&Settings::UseExperimentalAssert>("useExperimentalAssert");
  type.Add<&Settings::InitializeOtConsent>("initializeOtConsent");
  type.Add<&Settings::InitializeAdsModule>("initializeAdsModule");
  type.Add<&Settings::InitializeLifecycleTracking>("initializeLifecycleTracking");
  type.Add<&Settings::InitializeClaims>("initializeClaims");
  type.Add<&Settings::InitializeCompetitivePlay>("initializeCompetitivePlay");
  type.Add<&Settings::InitializeFirebaseAnalytics>("initializeFirebaseAnalytics");
  type.Add<&Settings::InitializeForcedGameUpdate>("initializeForcedGameUpdate");
  type.Add<&Settings::InitializeFriendship>("initializeFriendship");
  type.Add<&Settings::InitializeGuilds>("initializeGuilds");
  type.Add<&Settings::InitializeHealthMonitor>("initializeHealthMonitor");
  type.Add<&Settings::InitializeIdentityFacebook>("initializeIdentityFacebook");
  type.Add<&Settings::InitializeIdentityHub>("initializeIdentityHub");
  type.Add<&Settings::InitializeInventory>("initializeInventory");
  // The member and the key spell this word differently, so a text search for one does not find the
  // other.
  type.Add<&Settings::InitializeItemDelieverer>("initializeItemDeliverer");
  type.Add<&Settings::InitializeLevelApi>("initializeLevelApi");
  type.Add<&Settings::InitializeLibzip>("initializeLibzip");
  type.Add<&Settings::InitializeLiveActivities>("initializeLiveActivities");
  // The switch writes the name out in full, while the settings of the same name near the end of
  // the table use the short prefix af.
  type.Add<&Settings::InitializeAppsflyer>("initializeAppsflyer");
  type.Add<&Settings::InitializeNativeSharing>("initializeNativeSharing");
  type.Add<&Settings::InitializeNotificationTokenProvider>("initializeNotificationTokenProvider");
  // This member is also written by code: both setters at the end of the file turn it on.
  type.Add<&Settings::InitializePromotionsBraze>("initializePromotionsBraze");
  type.Add<&Settings::InitializeSocialMessaging>("initializeSocialMessaging");
  type.Add<&Settings::InitializeStoreModule>("initializeStoreModule");
  type.Add<&Settings::InitializeEconomy>("initializeEconomy");
  type.Add<&Settings::InitializeTermsOfUse>("initializeTermsOfUse");
  // The key is tied to the member itself, not to SetSetupNotificationsPushIos. The same holds for
  // the Android line below. Whoever writes these two by key should set initializePromotionsBraze
  // too if the effect of the setters is wanted.
  type.Add<&Settings::setupNotificationsIos>("setupNotificationsIos");
  type.Add<&Settings::setupNotificationsAndroid>("setupNotificationsAndroid");
  // The names of this and the next three settings carry no unit, unlike identityHubRetryTimeMs
  // further down. Look up the unit where the member is declared or used before changing a value.
  type.Add<&Settings::NetworkMonitorTimeoutInterval>("networkMonitorTimeoutInterval");
  type.Add<&Settings::DownloadContentTimeoutInterval>("downloadContentTimeoutInterval");
  type.Add<&Settings::TaskQueueProcessTasksTimeLimit>("taskQueueProcessTasksTimeLimit");
  type.Add<&Settings::JsonRpcRequestTimeout>("jsonRpcRequestTimeout");
  type.Add<&Settings::JsonRpcBatchSize>("jsonRpcBatchSize");
  type.Add<&Settings::JsonRpcCompressionEnabled>("jsonRpcCompressionEnabled");
  type.Add<&Settings::GuildsCacheSize>("guildsCacheSize");
  type.Add<&Settings::IdentityModuleRetriesByDefault>("identityModuleRetriesByDefault");
  type.Add<&Settings::IdentityModuleRetryInterval>("identityModuleRetryInterval");
  type.Add<&Settings::IdentityCloudstorageAccessMode>("identityCloudstorageAccessMode");
  type.Add<&Settings::IdentityMigrationEnabled>("identityMigrationEnabled");
  type.Add<&Settings::IdentitySessionKeyCacheEnabled>("identitySessionKeyCacheEnabled");
  type.Add<&Settings::IdentityInfoProviderPersistenceEnabled>("identityInfoProviderPersistenceEnabled");
  // A separate setting from identityCloudstorageAccessMode above. Changing one leaves the other as
  // it is.
  type.Add<&Settings::IdentityInfoProviderCloudstorageAccessMode>("identityInfoProviderCloudstorageAccessMode");
  type.Add<&Settings::IdentityHubRetryTimeMs>("identityHubRetryTimeMs");
  // Differs from identitySessionKeyCacheEnabled only by the word Hub, but it is tied to another
  // member. A change meant for both caches has to set both keys.
  type.Add<&Settings::IdentityHubSessionKeyCacheEnabled>("identityHubSessionKeyCacheEnabled");
  type.Add<&Settings::IdentityHubViewsUrl>("identityHubViewsUrl");
  type.Add<&Settings::IdentityHubPreloadIdentityViews>("identityHubPreloadIdentityViews");
  // From here three keys part from their members: EnableAvatarUpload turns into
  // AvatarUploadEnabled, and Deeplink turns into Return in the two lines below.
  type.Add<&Settings::IdentityHubEnableAvatarUpload>("identityHubAvatarUploadEnabled");
  type.Add<&Settings::IdentityHubAvatarUploadDeeplinkUrl>("identityHubAvatarUploadReturnUrl");
  type.Add<&Settings::IdentityHubAvatarUploadDeeplinkHandler>("identityHubAvatarUploadReturnHandler");
  type.Add<&Settings::IdentityHubEmailVerificationRemindMeLaterLimit>("identityHubEmailVerificationRemindMeLaterLimit");
  type.Add<&Settings::IdentityHubAvailableAuthenticationMethods>("identityHubAvailableAuthenticationMethods");
  // These three keys keep the wording of their members, Deeplink included. The pattern of the
  // identityHub keys above does not carry over: identityViewsControllerAvatarUploadReturnUrl, for
  // example, is not a key in this table.
  type.Add<&Settings::IdentityViewsControllerEnableAvatarUpload>("identityViewsControllerEnableAvatarUpload");
  type.Add<&Settings::IdentityViewsControllerAvatarUploadDeeplinkUrl>("identityViewsControllerAvatarUploadDeeplinkUrl");
  type.Add<&Settings::IdentityViewsControllerAvatarUploadDeeplinkHandler>(
      "identityViewsControllerAvatarUploadDeeplinkHandler");
  type.Add<&Settings::TermsOfUseCloudstorageEnabled>("termsOfUseCloudstorageEnabled");
  type.Add<&Settings::FacebookAppId>("facebookAppId");
  type.Add<&Settings::FacebookDisplayName>("facebookDisplayName");
  type.Add<&Settings::FacebookClientToken>("facebookClientToken");
  type.Add<&Settings::FacebookRedirectUrl>("facebookRedirectUrl");
  type.Add<&Settings::FacebookGraphApiVersion>("facebookGraphApiVersion");
  type.Add<&Settings::FacebookDefaultPermissions>("facebookDefaultPermissions");
  type.Add<&Settings::AdsApplicationID>("adsApplicationID");
  type.Add<&Settings::AdsGADApplicationIdentifier>("adsGADApplicationIdentifier");
  type.Add<&Settings::AdsOptimizeGMAInitialization>("adsOptimizeGMAInitialization");
  type.Add<&Settings::AdsOptimizeGMAAdLoading>("adsOptimizeGMAAdLoading");
  // Settings that differ by platform are stored as one member for each. The table ties both on
  // every platform and makes no choice between them, so the choice belongs to the code that reads
  // them.
  type.Add<&Settings::MediationApiKeyIos>("mediationApiKeyIos");
  type.Add<&Settings::MediationApiKeyAndroid>("mediationApiKeyAndroid");
  type.Add<&Settings::OneTrustUrlIos>("oneTrustUrlIos");
  type.Add<&Settings::OneTrustUrlAndroid>("oneTrustUrlAndroid");
  type.Add<&Settings::OneTrustAppIdIos>("oneTrustAppIdIos");
  type.Add<&Settings::OneTrustAppIdAndroid>("oneTrustAppIdAndroid");
  type.Add<&Settings::ComplianceHubRestrictionType>("complianceHubRestrictionType");
  type.Add<&Settings::ComplianceHubRestrictionRepeat>("complianceHubRestrictionRepeat");
  type.Add<&Settings::ComplianceHubAgeGateDelayTimeMs>("complianceHubAgeGateDelayTimeMs");
  type.Add<&Settings::ComplianceHubRtbfEnabled>("complianceHubRtbfEnabled");
  type.Add<&Settings::ComplianceHubAgeGateEnabled>("complianceHubAgeGateEnabled");
  type.Add<&Settings::ComplianceHubTouEnabled>("complianceHubTouEnabled");
  type.Add<&Settings::ComplianceHubAttEnabled>("complianceHubAttEnabled");
  type.Add<&Settings::ComplianceHubOtConsentEnabled>("complianceHubOtConsentEnabled");
  // Four independent members, one for each target. Setting the Android one does not set those for
  // Amazon or Samsung.
  type.Add<&Settings::ComplianceHubDebugAndroid>("complianceHubDebugAndroid");
  type.Add<&Settings::ComplianceHubDebugAmazon>("complianceHubDebugAmazon");
  type.Add<&Settings::ComplianceHubDebugSamsung>("complianceHubDebugSamsung");
  type.Add<&Settings::ComplianceHubDebugIos>("complianceHubDebugIos");
  // The only two keys that begin with a capital letter are this one and the next. They shorten the
  // first three words of the member to PAC, so searching for the member's name does not lead to
  // the key.
  type.Add<&Settings::PrivacyAgeComplicanceDeliveryRetryIntervalMilliseconds>("PACDeliveryRetryIntervalMilliseconds");
  type.Add<&Settings::PrivacyAgeComplicanceDeliveryRetryCount>("PACDeliveryRetryCount");
  type.Add<&Settings::DeleteAccountArticleParam>("deleteAccountArticleParam");
  type.Add<&Settings::DeleteAccountSectionParam>("deleteAccountSectionParam");
  type.Add<&Settings::AdaHandleParam>("adaHandleParam");
  type.Add<&Settings::InventoryRegistryPath>("inventoryRegistryPath");
  type.Add<&Settings::StoreUseTestTransactions>("storeUseTestTransactions");
  type.Add<&Settings::StoreNonNativePurchasesEnable>("storeNonNativePurchasesEnable");
  type.Add<&Settings::StoreNonNativePurchasesPublicKey>("storeNonNativePurchasesPublicKey");
  // The key drops the ending Value and writes AppCharge with a capital C. Its economy counterpart
  // below writes Appcharge, so a key made by swapping the prefix would not match.
  type.Add<&Settings::StoreAppChargeEnvironmentValue>("storeAppChargeEnvironment");
  type.Add<&Settings::EconomyTransactionsType>("economyTransactionsType");
  type.Add<&Settings::EconomyExternalPurchasesPolicy>("economyExternalPurchasesPolicy");
  type.Add<&Settings::EconomyStoreCountryReportingEnabled>("economyStoreCountryReportingEnabled");
  // The economy settings repeat the names of the store settings above but have members of their
  // own. Turning on storeNonNativePurchasesEnable leaves this one untouched, and each side has its
  // own public key.
  type.Add<&Settings::EconomyNonNativePurchasesEnable>("economyNonNativePurchasesEnable");
  type.Add<&Settings::EconomyNonNativePurchasesPublicKey>("economyNonNativePurchasesPublicKey");
  type.Add<&Settings::EconomyAppchargeEnvironmentValue>("economyAppchargeEnvironment");
  type.Add<&Settings::LevelApiNamePersistence>("levelApiNamePersistence");
  // Easily confused with levelApiNamePersistence one line up, yet a separate name with its own
  // member.
  type.Add<&Settings::LevelApiNameRepositoryPersistence>("levelApiNameRepositoryPersistence");
  type.Add<&Settings::LevelApiNameContext>("levelApiNameContext");
  type.Add<&Settings::LevelApiRepositoryRoot>("levelApiRepositoryRoot");
  type.Add<&Settings::LevelApiTimeToKeepLevel>("levelApiTimeToKeepLevel");
  type.Add<&Settings::LevelApiRespectIgnoreList>("levelApiRespectIgnoreList");
  type.Add<&Settings::LevelApiUseSharedRepositoryPersistence>("levelApiUseSharedRepositoryPersistence");
  // The prefix changes from levelApi to levelMetadataApi. The time to keep metadata is thus set
  // apart from levelApiTimeToKeepLevel.
  type.Add<&Settings::LevelMetadataApiTimeToKeepMetadata>("levelMetadataApiTimeToKeepMetadata");
  type.Add<&Settings::LevelMetadataApiLoadPersistenceOnInit>("levelMetadataApiLoadPersistenceOnInit");
  type.Add<&Settings::PopupGuardMessage>("popupGuardMessage");
  type.Add<&Settings::PopupGuardTitle>("popupGuardTitle");
  type.Add<&Settings::PopupGuardButtonText>("popupGuardButtonText");
  type.Add<&Settings::PopupGuardIsBlocking>("popupGuardIsBlocking");
  type.Add<&Settings::ForcedGameUpdateApplicationVersion>("forcedGameUpdateApplicationVersion");
  type.Add<&Settings::VarnuFetchQueryInterval>("varnuFetchQueryInterval");
  type.Add<&Settings::VarnuQueryMode>("varnuQueryMode");
  type.Add<&Settings::VarnuExportMode>("varnuExportMode");
  // The key shortens the member's prefix to pfa. The switch for the same module,
  // initializeFirebaseAnalytics, is written in full.
  type.Add<&Settings::pFirebaseAnalyticsDebugLogs>("pfaDebugLogs");
  // From here to the last notification setting, pBraze in the member becomes pb in the key and the
  // rest stays the same: pBrazeHostName gives pbHostName. A new member of this group should follow
  // that rule.
  type.Add<&Settings::pBrazeHostName>("pbHostName");
  type.Add<&Settings::pBrazeMinIgpTriggerInterval>("pbMinIgpTriggerInterval");
  type.Add<&Settings::pBrazeSessionTimeoutDuration>("pbSessionTimeoutDuration");
  type.Add<&Settings::pBrazeIgpOrientation>("pbIgpOrientation");
  type.Add<&Settings::pBrazeEnableAnimation>("pbEnableAnimation");
  type.Add<&Settings::pBrazeTriggerResponseTimeout>("pbTriggerResponseTimeout");
  type.Add<&Settings::pBrazeIosApiKey>("pbIosApiKey");
  type.Add<&Settings::pBrazeDebugLogs>("pbDebugLogs");
  type.Add<&Settings::pBrazeEnableHtmlErrorMonitor>("pbEnableHtmlErrorMonitor");
  // One of three separate API keys in this group, beside pbIosApiKey and pbAndroidApiKey. None of
  // them stands in for another here.
  type.Add<&Settings::pBrazeRestApiKey>("pbRestApiKey");
  type.Add<&Settings::pBrazeForegroundPushAllowed>("pbForegroundPushAllowed");
  type.Add<&Settings::pBrazeEnableHtmlBridge>("pbEnableHtmlBridge");
  type.Add<&Settings::pBrazeAndroidApiKey>("pbAndroidApiKey");
  type.Add<&Settings::pBrazeAndroidFirebaseSenderId>("pbAndroidFirebaseSenderId");
  type.Add<&Settings::pBrazeAndroidNotificationAccentColor>("pbAndroidNotificationAccentColor");
  type.Add<&Settings::pBrazeAndroidNotificationSmallIconDrawable>("pbAndroidNotificationSmallIconDrawable");
  type.Add<&Settings::pBrazeAndroidNotificationBigIconDrawable>("pbAndroidNotificationBigIconDrawable");
  type.Add<&Settings::pBrazeAndroidNotificationEnableHtmlContent>("pbAndroidNotificationEnableHtmlContent");
  // Appsflyer is cut to af in these last three keys, so AppsflyerAppleAppId is reached as
  // afAppleAppId.
  type.Add<&Settings::AppsflyerApiKey>("afApiKey");
  type.Add<&Settings::AppsflyerAppleAppId>("afAppleAppId");
  type.Add<&Settings::AppsflyerDebugLogs>("afDebugLogs");
}
DATA_ASSET(YstraRunConfiguration);

// Turning push on also turns on the promotions module. Turning it off changes the iOS flag alone:
// after true and then false, setupNotificationsIos is false but InitializePromotionsBraze is still
// true.
void YstraRunConfiguration::SetSetupNotificationsPushIos(bool isOn) {
  setupNotificationsIos = isOn;
  // There is no else branch because the module may still be wanted by the Android setup or have
  // been switched on by itself. Clearing it here would undo that.
  if (isOn) InitializePromotionsBraze = true;
}

// Works like the iOS setter and shares InitializePromotionsBraze with it. With iOS turned on
// first, a call with false here leaves the module on, so the order of the two calls does not
// matter. To switch the module off, write its member directly after both setters have run.
void YstraRunConfiguration::SetSetupNotificationsPushAndroid(bool isOn) {
  setupNotificationsAndroid = isOn;
  if (isOn) InitializePromotionsBraze = true;
}

}  // namespace sdk
