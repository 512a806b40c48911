/*
 * Fills a GameContext with the services of the game. RegisterServices builds a short-lived
 * GameServices, whose AddAll calls the Add methods in dependency order: a service takes its
 * collaborators as constructor arguments from those already in the context. Where it needs one
 * that comes later, it gets a function or a wait that finds the service when asked. Other folders
 * bring their services through AddGroup, at the place in the sequence where the call stands. Saved
 * state is reached through the player data service, so the foundations must come first.
 */
#include "app/service_registration.h"

#include "app/game_facts.h"
#include "content/failsafe_resource_provider.h"
#include "content/ostrel_addressable_service.h"
#include "content/postcard_download_strategy.h"
#include "content/service/addressable_service.h"
#include "content/service/addressable_tracking_manager.h"
#include "contracts/device/crash_reporter_service.h"
#include "contracts/settings/root_settings.h"
#include "contracts/tutorials/tutorial_service.h"
#include "device/app_diagnostics_service.h"
#include "device/compliance_hub_service.h"
#include "device/forced_game_update_service.h"
#include "device/full_disk_service.h"
#include "devtools/play_mode/play_mode_initializer.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "economy/catalog/ystra_catalog_service.h"
#include "economy/grants/claims_service.h"
#include "economy/grants/deeplinks_service.h"
#include "economy/grants/item_deliverer_service.h"
#include "economy/grants/livetask_service.h"
#include "economy/grants/pre_registration_service.h"
#include "economy/inventory/cache_service.h"
#include "economy/inventory/currency_balance_service.h"
#include "economy/inventory/grant_journal.h"
#include "economy/inventory/inventory_tracking_service.h"
#include "economy/inventory/ystra_inventory_service.h"
#include "economy/payments/payment_service.h"
#include "economy/recovery/bankruptcy_service.h"
#include "economy/recovery/free_recovery_bundle_service.h"
#include "economy/rewards/rewards_service.h"
#include "economy/rewards/scaled_coins_conversion.h"
#include "economy/settings/economy_settings.h"
#include "economy/store/shop_purchases_service.h"
#include "economy/store/shop_service.h"
#include "economy/store/ystra_store_service.h"
#include "engine_support/coroutines/waits.h"
#include "engine_support/resources/built_in_resource_provider.h"
#include "engine_support/scriptor/engine_proxy.h"
#include "engine_support/scriptor/timer_service.h"
#include "framework/cache/cache_service.h"
#include "framework/calendar/delayed_callback_service.h"
#include "framework/calendar/time_provider_with_offset.h"
#include "framework/context/registration.h"
#include "framework/culture_info_provider.h"
#include "framework/flows/action_queue.h"
#include "framework/flows/game_scope_holder.h"
#include "framework/time_providers.h"
#include "framework/utilities/identifiers.h"
#include "kit/competition/tournament.h"
#include "kit/home/meta_ui_service.h"
#include "levels/dynamic_difficulty.h"
#include "levels/ftue_service.h"
#include "levels/level_journal.h"
#include "levels/level_provider.h"
#include "levels/progression/level_progression_service.h"
#include "levels/progression/level_progression_settings.h"
#include "levels/progression/stock_adjustments.h"
#include "player_data/api/backend_api_provider.h"
#include "player_data/experiments/ab_test_service.h"
#include "player_data/records/player_records.h"
#include "player_data/remote/settings_service.h"
#include "player_data/saves/app_state_detection_service.h"
#include "player_data/saves/ostrel_json_serializer.h"
#include "player_data/saves/player_data_migration_service.h"
#include "player_data/saves/player_data_service.h"
#include "player_data/settings/features/recovery_and_upsell_settings.h"
#include "player_data/settings/service_settings.h"
#include "player_data/sync/player_data_sync_service.h"
#include "rewards/boosters/booster_service.h"
#include "rewards/boosters/time_limited_boosters_service.h"
#include "rewards/coins/coin_refill_service.h"
#include "rewards/coins/periodic_reward_service.h"
#include "rewards/popup/claim_and_show.h"
#include "scenes/scene_manager.h"
#include "sdk/current_run_configuration.h"
#include "sdk/host/ystra_device_info_service.h"
#include "sdk/host/ystra_identity_provider.h"
#include "sdk/host/ystra_service.h"
#include "sdk/host/ystra_tracking_service.h"
#include "session/admittance_calculator.h"
#include "session/level_session_service.h"
#include "session/win_booking.h"
#include "telemetry/funnel_tracking_service.h"
#include "ui/animation/game_speed_service.h"
#include "ui/localization/localization_service.h"
#include "ui/localization/localization_source.h"
#include "ui/popups/error_popup.h"
#include "ui/popups/popup_manager.h"
#include "ui/toasts/toast_service.h"

namespace app {
namespace {

using namespace framework;
using player_data::PlayerDataSyncService;
using player_data::SettingsService;

// Beside each group stand the services that it is known by.
class GameServices final : private Registration {
 public:
  explicit GameServices(GameContext& context) : Registration(context) {}

  void AddAll();

 private:
  void AddFoundations();
  void AddSdkServices();
  void AddCatalogAndGrants();
  void AddResources();
  void AddTimeAndSettings();
  ITimeProvider& AddTimeProvider();
  void AddFlowsAndTexts();
  void AddRemoteContent();
  void AddLevels();
  void AddRewards();
  void AddTasksTeamsAndTournaments();
  void AddShop();
  void AddSeasonAndEvents();
  void AddWatchers();
  void AddOffersAndLiveops();
  void AddLevelTuningAndProfile();

  IDataPersister& Saves() const override { return SavesOf(context); }
  // Turns each key into a function that looks its service up when called, so a key may name a
  // service that is added later. AddLevels, for example, lists EOCALMService, which
  // AddLevelTuningAndProfile adds seven steps afterwards.
  template <class... Keys>
  levels::Prerequisites After() const {
    // Holds the context's address and not this object, which is gone once RegisterServices
    // returns.
    return {levels::Prerequisite([owner = &context] { return &owner->GetService<Keys>(); })...};
  }
  economy::Prerequisites EconomyNeeds() const;

  // Each context has its own, so that a restart begins from the shipped values.
  std::shared_ptr<contracts::RootSettings> settings = contracts::RootSettings::Load();
};

// The order matters across the methods too: AddShop needs the catalog from AddCatalogAndGrants,
// and AddOffersAndLiveops needs the store from AddShop. Move a call only after checking each Get
// in it and in what follows.
void GameServices::AddAll() {
  AddFoundations();
  AddSdkServices();
  AddCatalogAndGrants();
  AddResources();
  AddTimeAndSettings();
  AddFlowsAndTexts();
  AddRemoteContent();
  AddLevels();
  AddRewards();
  AddTasksTeamsAndTournaments();
  AddShop();
  AddSeasonAndEvents();
  AddWatchers();
  AddOffersAndLiveops();
  AddLevelTuningAndProfile();
  // Stands last because the groups get their turns in the calls above; a new group needs its
  // AddGroup before this line.
  CheckThatAllGroupsHadTheirTurn();
}

// Makes a fresh set at each call. The SDK service and the identity provider are fetched at once,
// so both must be in the context before the first call, in AddSdkServices.
economy::Prerequisites GameServices::EconomyNeeds() const {
  auto& ystra = Get<sdk::IYstraService>();
  auto& identity = Get<sdk::IIdentityProvider>();
  const auto sdkFolder = [] { return sdk::RunConfiguration().YstraFolder; };
  // Looks the experiments up at each call: the inventory service gets this function before
  // ABTestService is added, so a Get here would come too early.
  const auto areSettingsReady = [&services = context] {
    // The experiments have waited for the settings.
    return services.GetService<player_data::IABTestService>().IsInitialized();
  };
  // The SDK is null until it is initialized, so a user of this function has to check the result of
  // each call.
  return {.sdk = [&ystra] { return ystra.IsInitialized() ? &ystra.Sdk() : nullptr; },
          .sdkFolder = sdkFolder,
          .isLoggedIn = [&identity] { return identity.IsLoggedIn(); },
          .areSettingsReady = areSettingsReady,
          .isIdleAtHome = scenes::OSceneManager::IsInMetaWithoutPopups};
}

void GameServices::AddFoundations() {
  Add<ICultureInfoProvider, CultureInfoProvider>();
  auto& serializer = Add<IJsonSerializer, player_data::OstrelJsonSerializer>();
  Add<player_data::IBackendAPIProvider, player_data::BackendAPIProvider>();
  // From here on SavesOf can answer, and the services that keep saved data can be added.
  Add<player_data::IPlayerDataService, player_data::PlayerDataService>(serializer);
  Add<ICoroutineRunner, engine_support::BelgorCoroutineRunner>();
  context.RegisterService<ui::IPopupManager>(ui::PopupManager::Instance());
}

void GameServices::AddSdkServices() {
  // The identity provider takes this one, and EconomyNeeds takes both, so these lines precede the
  // economy services.
  auto& ystra = Add<sdk::IYstraService, sdk::YstraService>();
  Add<telemetry::ITrackingService, sdk::YstraTrackingService>(Saved<sdk::TrackingServiceUserData>());
  Add<telemetry::ITrackingFacts, TrackingFacts>();
  Add<sdk::IIdentityProvider, sdk::YstraIdentityProvider>(ystra, Saved<sdk::IdentityUserData>());
  AddGroup("device/crash_reports");  // YstraCrashReporterService
  // A chain of three: PaymentService takes the GrantJournal, which takes the inventory, so the
  // three keep this order.
  Add<economy::IInventoryService, economy::YstraInventoryService>(EconomyNeeds(), bus);
  Add<economy::GrantJournal>(Get<economy::IInventoryService>(), Saved<economy::GrantJournalData>());
  Add<economy::PaymentService>(Get<economy::GrantJournal>(), Saved<economy::PaymentsData>(), bus);
  AddGroup("device/help_center");  // YstraHelpCenterService
  AddGroup("ads");                 // AdsService
  AddGroup("ads/win");
  // The settings come straight from the root object, since SettingsService is added only in
  // AddTimeAndSettings. The list of experiment settings must not be empty, as its first entry is
  // taken.
  Add<player_data::IABTestService, player_data::ABTestService>(
      Get<sdk::IIdentityProvider>(), ystra, Saved<player_data::PlayerABTestCacheData>(),
      *settings->GetAll<player_data::IABTestSettings>().front());
  AddGroup("device/notifications");  // LocalNotificationsService
  AddGroup("device/performance");    // YstraPerformanceTrackingService
  Add<sdk::IDeviceInfoService, sdk::YstraDeviceInfoService>(ystra);
  Add<device::IComplianceHubService, device::ComplianceHubService>(ystra);
  AddGroup("device/consent");  // FirebaseService
  AddGroup("promotions");      // PromotionsBrazeService
  AddGroup("teams/guilds");    // GuildsService, DuvedodozUsers
  AddGroup("device/sharing");  // NativeSharingService
}

void GameServices::AddCatalogAndGrants() {
  using namespace economy;
  auto& catalog = Add<ICatalogService, YstraCatalogService>(EconomyNeeds(), Saved<CatalogUserData>());
  // The inner Add runs first, as arguments are evaluated before the call, so DynamicRewardsService
  // is in the context before the merger that takes it.
  Add<CatalogSettingsMerger>(catalog, EconomyNeeds(), Add<DynamicRewardsService>());
  auto& deeplinks = Add<IDeeplinksService, DeeplinksService>(EconomyNeeds());
  auto& claims = Add<IClaimsService, ClaimsService>(EconomyNeeds(), bus, deeplinks);
  auto& deliverer = Add<IItemDelivererService, ItemDelivererService>(EconomyNeeds(), bus);
  // The vector holds plain pointers and owns nothing, so the three services have to live as long
  // as LivetaskService uses them.
  Add<LivetaskService>(EconomyNeeds(), std::vector<const IGameService*>{&deeplinks, &claims, &deliverer});
}

void GameServices::AddResources() {
  using namespace content;
  using namespace engine_support;
  // The crash reporter is optional here, hence TryGetService. Its group has had its turn in
  // AddSdkServices; were that moved below this call, tracking would be made without it.
  auto& tracking = Add<IAddressableTrackingManager, AddressableTrackingManager>(
      Get<telemetry::ITrackingService>(), context.TryGetService<device::ICrashReporterService>());
  auto& addressables = Add<IAddressableService, AddressableService>(tracking);
  // The same object under a second key, so that scenes can be fetched without a second addressable
  // service.
  context.RegisterService<scenes::IDownloadableScenes>(addressables);
  Add<IAddressableLabelsService, AddressableLabelsService>();
  Add<IBundleCache, BundleCache>();
  // Three layers, from the inside out: the built-in resources, the provider that also gets the
  // addressables and the tracking, and the failsafe overrides. Callers get the outermost, so a
  // request meets the overrides first.
  Add<IResourceProvider, FailsafeOverridesResourceProviderDecorator>(std::make_shared<OstrelResourcesResourceProvider>(
      addressables, tracking, std::make_shared<BelgorResourcesResourceProvider>()));
}

// Adds one of two clocks under the same key, so callers need not know which they got. When
// SwitchPlayModeByCommandLine answers true, the clock has an offset that is kept in the saves;
// otherwise it gets no saved state.
ITimeProvider& GameServices::AddTimeProvider() {
  if (!devtools::SwitchPlayModeByCommandLine()) return Add<ITimeProvider, TimeProvider>();
  return Add<ITimeProvider, TimeProviderWithOffset>(Saved<TimeProviderWithOffsetUserData>());
}

void GameServices::AddTimeAndSettings() {
  AddGroup("devtools/screen");  // InGameConsoleService
  auto& appState = Add<player_data::IAppStateDetectionService, player_data::AppStateDetectionService>(
      bus, Saved<player_data::AppStateDetectionUserData>());
  AddGroup("profile/name");  // PlayerNameService, PlayerAvatarService
  // The clock comes before the ids, the timers and the delayed callbacks, which take it as an
  // argument.
  auto& time = AddTimeProvider();
  Add<IIdProvider, IdProvider>(time);
  Add<engine_support::ITimerService, engine_support::TimerService>(time);
  Add<IDelayedCallbackService, DelayedCallbackService>(time);
  Add<player_data::PlayerDataMigrationService>(Services::PlayerData(), appState);
  Add<ui::IGameSpeedService, ui::GameSpeedService>();
  Add<rules::ICacheService, economy::CacheService>(bus);
  // Gets the root settings that ABTestService has already drawn from, so both start from one load
  // of them.
  Add<ISettingsProvider, SettingsService>(bus, Get<sdk::IIdentityProvider>(), Get<sdk::IYstraService>(),
                                          Saved<player_data::PlayerSettingsCacheData>(), settings);
  AddGroup("devtools/settings");  // DebugSettingsService
}

void GameServices::AddFlowsAndTexts() {
  Add<IGameScopeHolder, OstrelGameScopeHolder>();
  auto& engineProxy = Add<IEngineProxy, engine_support::BelgorProxyService>();
  Add<IMainThreadInvoker, MainThreadInvoker>(engineProxy);
  // The queue stands under two keys, IActionQueueExecutor and IActionQueue, and both lead to one
  // object; an action added through one is there for the other.
  auto& queue = Add<IActionQueueExecutor, ActionQueue>(Settings::Get<ActionPrioritySettings>(), engineProxy);
  context.RegisterService<IActionQueue>(queue);
  AddGroup("liveops/activities");  // ActivityService, ActivityServiceUpdater
  auto& texts = Add<ui::ILocalizationSource, ui::ResourcesLocalizationSource>();
  // The content service comes only in AddRemoteContent, so the localization gets a wait for it and
  // not the service.
  Add<ILocalizationProvider, ui::LocalizationService>(
      texts, engine_support::WaitForService<content::IOstrelAddressableService>());
}

void GameServices::AddRemoteContent() {
  using namespace content;
  // These services exist by now. SettingsService is asked for by its class although it was added
  // under ISettingsProvider, so Add has to make a service known by both.
  const OstrelAddressableService::Collaborators with{
      Get<IAddressableLabelsService>(), Get<IAddressableService>(),         Get<SettingsService>(),
      Get<sdk::IDeviceInfoService>(),   Get<IAddressableTrackingManager>(), bus};
  const OstrelAddressableService::Strategies strategies{std::make_shared<AddressablePostcardLabelDownloadStrategy>()};
  Add<IOstrelAddressableService, OstrelAddressableService>(with, strategies);
}

void GameServices::AddLevels() {
  using namespace levels;
  Add<ILevelJournalService, LevelJournalService>(Saved<LevelJournal>(), Get<ITimeProvider>(), bus);
  // The prerequisites name PlayerDataSyncService, which this method adds further down, so they
  // cannot be asked while the constructor runs.
  auto& progression = Add<ILevelProgressionService, LevelProgressionService>(
      Saved<LevelProgressionData>(), bus, std::make_shared<DefaultLevelProvider>(),
      Settings::Get<LevelProgressionSettings>(),
      After<PlayerDataSyncService, SettingsService, player_data::IABTestService, content::IOstrelAddressableService,
            EOCALMService>());
  // Passes finished downloads on to the level progression, so that it hears which label has
  // arrived. A failed download is not passed on. The handler refers to the progression service,
  // which therefore has to outlive it.
  Services::RemoteContent().OnDownloadCompleteEvent.Add([&progression](const content::DownloadEnd& end) {
    if (end.hasSucceeded) progression.OnDownloadComplete(end.label);
  });
  Add<FtueService>(Saved<PlayerFtueData>(), Saved<player_data::PlayerApplicationData>(), bus, progression,
                   After<PlayerDataSyncService>());
  Add<kit::MetaUIService>();
  AddGroup("end_of_content/levels");  // EndOfContentLevelProgressionService
  // The group above has to come first: the end-of-content service is optional, and TryGetService
  // would not find it if it were added later.
  Add<ICurrentLevelProgressionService, CurrentLevelProgressionService>(
      progression, context.TryGetService<IEndOfContentLevelProgressionService>());
  Add<economy::InventoryTrackingService>();
  Add<PlayerDataSyncService>(Services::PlayerData(), Get<player_data::IBackendAPIProvider>(),
                             Get<sdk::IIdentityProvider>(), Get<ICoroutineRunner>());
  AddGroup("offers/catalog");  // OfferService
  AddGroup("tutorials");       // TutorialService
  Add<ui::IToastNotificationService, ui::ToastNotificationService>(bus, Get<ui::LocalizationService>());
  AddGroup("areas");  // AreaProgressionService
  Add<scenes::OSceneManager>(context);
  Add<session::IAdmittanceCalculator, session::AdmittanceCalculator>(Get<ICurrentLevelProgressionService>());
  Add<session::ILevelSessionService, session::LevelSessionService>();
  Add<session::WinRecoveryService>();
}

void GameServices::AddRewards() {
  using namespace economy;
  using namespace rewards;
  AddGroup("stake");  // BetupService
  Add<ICoinRefillService, CoinRefillService>(
      Saved<CoinRefillServiceUserData>(), Get<ITimeProvider>(),
      After<PlayerDataSyncService, SettingsService, IInventoryService, player_data::IABTestService>());
  auto& rewards = Add<IRewardsService, RewardsService>();
  Add<IScaledCoinsConversionService, ScaledCoinsConversionService>(Settings::Economy(), rewards);
  Add<IRewardPresenter, RewardPresenter>();
  AddGroup("stickers");  // StickerCollectionService
  // The rewards service is passed for use and named again in After, so that it counts among the
  // prerequisites as well.
  auto& boosters = Add<ITimeLimitedBoostersService, TimeLimitedBoostersService>(
      Saved<TimeLimitedBoostersData>(), Get<engine_support::ITimerService>(), rewards,
      After<IInventoryService, PlayerDataSyncService, IRewardsService>());
  // Takes the time-limited boosters, as the last link in a chain of three: rewards, boosters,
  // periodic rewards.
  Add<IPeriodicRewardService, PeriodicRewardService>(
      Saved<PeriodicRewardUserData>(), Get<ITimeProvider>(), boosters,
      After<ICatalogService, CatalogSettingsMerger, levels::ILevelProgressionService>());
  Add<BankruptcyService>(bus, Get<ITimeProvider>(), Get<ICatalogService>(), Saved<BankruptcyData>());
  Add<FreeRecoveryBundleService>(bus, Get<ICatalogService>(), Settings::Get<player_data::FreeRecoveryBundleSettings>(),
                                 Get<ITimeProvider>(), Saved<FreeRecoveryBundleData>());
}

void GameServices::AddTasksTeamsAndTournaments() {
  AddGroup("login_calendar");      // DailyLoginCalendarService
  AddGroup("quests");              // QuestsService
  AddGroup("daily_tasks");         // DailyTasksService
  AddGroup("teams");               // from CurrentTeamPersistedData to TeamService
  AddGroup("race/event");          // EpisodeRaceEventService
  // A path with a slash is a group of its own: tournaments/weekly has its turn here, and
  // tournaments only after TournamentService is added.
  AddGroup("tournaments/weekly");  // StarTournament, LeaguesTournamentService
  AddGroup("race");                // EpisodeRaceTournament
  AddGroup("tug_of_war");          // TugOfWarService
  Add<kit::TournamentService>();
  AddGroup("tournaments");     // ActiveTournamentProvider, LocalLeaderboardService
  AddGroup("end_of_content");  // EndOfContentService
  Add<rewards::BoosterService>(
      Saved<rewards::BoosterData>(),
      After<economy::IInventoryService, levels::ILevelProgressionService, economy::ITimeLimitedBoostersService>());
  AddGroup("crown_cards");  // CollectionsService, CollectionsRewardService
}

void GameServices::AddShop() {
  using namespace economy;
  // Catalog, store, shop, purchases: each of the later three takes one or more of those before it,
  // so they keep this order.
  auto& catalog = Get<ICatalogService>();
  auto& store = Add<IStoreService, YstraStoreService>(EconomyNeeds(), catalog, Get<telemetry::ITrackingService>(), bus,
                                                      Saved<StoreUserData>());
  context.RegisterService<IStoreStatus>(store);
  auto& shop = Add<IShopService, ShopService>(catalog, store, Get<ITimeProvider>(), Saved<ShopUserData>(), bus,
                                              EconomyNeeds().isIdleAtHome);
  Add<ShopPurchasesService>(shop, store, bus);
  AddGroup("shop");
  AddGroup("offers/hard_level");  // HardLevelOfferService
}

void GameServices::AddSeasonAndEvents() {
  AddGroup("on_fire");              // OnFireService
  AddGroup("digging");              // DiggingEventService
  AddGroup("bubblegum");            // BubblegumEventService
  AddGroup("card_backs");           // CardBackService
  AddGroup("season_pass");          // SeasonPassService
  AddGroup("treat_trail");          // TreatTrailService
  AddGroup("dice");                 // DiceRollService
  AddGroup("globe_trotting");       // GlobeTrottingService
  // Has its turn after season_pass, treat_trail, dice and globe_trotting, and so can find what
  // those four have added; card_backs itself came before them.
  AddGroup("card_backs/resolver");  // CardBackResolver
  AddGroup("cup");                  // RavUriroTournamentTrackingService, RavUriroTournamentTutorials
}

void GameServices::AddWatchers() {
  Add<telemetry::IFunnelTrackingService, telemetry::FunnelTrackingService>(Get<telemetry::ITrackingService>(),
                                                                           Get<ITimeProvider>());
  Add<device::AppDiagnosticsService>();
  AddGroup("devtools/play_mode");  // the ICustomPlayModeInitializer
  AddGroup("devtools/console");    // CorvelConsoleService
  // In a release build neither of these is added here, so other code must not count on
  // IErrorReportSource. The source comes before the watcher.
  if (!GlobalContext::IsReleaseBuild) {
    Add<ui::IErrorReportSource, ErrorReportSource>();
    Add<ui::ErrorPopupWatcherService>();
  }
  Add<device::FullDiskService>(bus);
  // The tutorial service comes from the tutorials group in AddLevels, which has to run earlier.
  Add<device::ForcedGameUpdateService>(Get<sdk::IYstraService>(), Get<tutorials::ITutorialService>());
}

void GameServices::AddOffersAndLiveops() {
  using namespace economy;
  AddGroup("offers/conversion");  // ConversionOfferService
  AddGroup("piggy_bank");         // PiggyBankService
  AddGroup("achievements");
  AddGroup("device/haptics");  // OstrelHapticsService
  AddGroup("rate_us");         // RateUsService
  // Takes the store from AddShop, so this method cannot move above that one.
  Add<IPreRegistrationService, PreRegistrationService>(Saved<PreRegistrationUserData>(), EconomyNeeds(),
                                                       Get<IStoreService>());
  Add<ICurrencyBalanceService, CurrencyBalanceService>(Get<player_data::IBackendAPIProvider>(),
                                                       Saved<CurrencyBalanceUserData>());
  AddGroup("chase");  // EpisodeChaseService
  // The namespace is spelled out because economy has a CacheService too, and with both namespaces
  // in use the bare name would be ambiguous. AddTimeAndSettings adds that other one.
  Add<framework::CacheService>(Get<ITimeProvider>(), Get<IEngineProxy>());
  AddGroup("liveops");       // LiveopsPersister, LiveopsLoader, LiveopsService
  AddGroup("friend_meter");  // NativeInviteService, FriendOMeterService
  AddGroup("offers/cascading");
  AddGroup("offers");       // from GenericOfferService to OfferSMLService
  AddGroup("hi_lo");        // VuDaZuzuroService
  AddGroup("troll_hunt");   // CatchTheTrollService
  AddGroup("shop/tokens");  // EventTokenService
  AddGroup("jigsaw");
  AddGroup("tower");  // DeredIrUravediTracker
}

void GameServices::AddLevelTuningAndProfile() {
  using namespace levels;
  Add<IActiveLevelManagementService, ActiveLevelManagementService>(Settings::Get<ActiveLevelManagementSettings>(),
                                                                   After<PlayerDataSyncService, SettingsService>());
  // Added near the end although the level progression depends on it: LevelProgressionService looks
  // it up through After.
  Add<IEOCALMService, EOCALMService>(Settings::Get<EOCALMSettings>(), Settings::Get<LevelProgressionSettings>(),
                                     After<PlayerDataSyncService, SettingsService>());
  AddGroup("device/reminders");  // LocalNotificationsSchedulerService
  AddGroup("profile");           // PlayerProfileStatsService
  AddGroup("teams/profile");     // from PlayerProfileService to PlayerProfileTrackingService
  // Asks for the journal by its class, though AddLevels added it under ILevelJournalService, and
  // for the progression by its interface.
  Add<DynamicDifficultyService>(Settings::Get<DynamicDifficultySettings>(), Get<ILevelProgressionService>(),
                                Get<LevelJournalService>());
  AddGroup("picnic");                   // only in the tests
  AddGroup("tutorials/foreshadowing");  // ForeshadowingService
}

}  // namespace

void RegisterServices(GameContext& context) {
  // The GameServices object lives for this statement only, so nothing that it adds may keep a
  // pointer to it or to its members.
  GameServices(context).AddAll();
}

// The player data service must be registered before this is called; AddFoundations adds it ahead
// of the first use.
IDataPersister& SavesOf(const GameContext& context) {
  return context.GetService<player_data::IPlayerDataService>().Persister();
}

}  // namespace app
