#include "app/service_registration.h"

#include "app/game_facts.h"
#include "app/not_yet/tutorials.h"
#include "contracts/settings/root_settings.h"
#include "device/compliance_hub_service.h"
#include "device/forced_game_update_service.h"
#include "economy/inventory/cache_service.h"
#include "economy/inventory/in_memory_inventory.h"
#include "engine/platform/files.h"
#include "engine_support/resources/built_in_resource_provider.h"
#include "engine_support/scriptor/engine_proxy.h"
#include "engine_support/scriptor/timer_service.h"
#include "framework/cache/cache_service.h"
#include "framework/calendar/delayed_callback_service.h"
#include "framework/culture_info_provider.h"
#include "framework/flows/action_queue.h"
#include "framework/flows/game_scope_holder.h"
#include "framework/persistence/json_serializers.h"
#include "framework/persistence/persisters.h"
#include "framework/time_providers.h"
#include "framework/utilities/identifiers.h"
#include "levels/dynamic_difficulty.h"
#include "levels/ftue_service.h"
#include "levels/level_journal.h"
#include "levels/level_provider.h"
#include "levels/progression/level_progression_service.h"
#include "levels/progression/level_progression_settings.h"
#include "levels/progression/stock_adjustments.h"
#include "player_data/records/player_records.h"
#include "scenes/scene_manager.h"
#include "sdk/host/ystra_device_info_service.h"
#include "sdk/host/ystra_identity_provider.h"
#include "sdk/host/ystra_service.h"
#include "sdk/host/ystra_tracking_service.h"
#include "ui/animation/game_speed_service.h"
#include "ui/localization/localization_service.h"
#include "ui/localization/localization_source.h"
#include "ui/popups/error_popup.h"
#include "ui/popups/popup_manager.h"
#include "ui/toasts/toast_service.h"

namespace app {
namespace {

using namespace framework;

// Lets a line of the list below say no more than what it makes, and of what.
class Registration {
 public:
  explicit Registration(GameContext& context) : context(context) {}

  void AddFoundations();
  void AddSdkServices();
  void AddResources();
  void AddTimeAndSettings();
  void AddFlowsAndTexts();
  void AddLevels();
  void AddRewards();
  void AddShop();
  void AddWatchers();
  void AddLevelTuning();

 private:
  template <class Key, class Service = Key, class... Arguments>
  Service& Add(Arguments&&... arguments) {
    return context.Add<Key, Service>(std::forward<Arguments>(arguments)...);
  }
  template <class Key>
  Key& Get() const {
    return context.GetService<Key>();
  }
  template <class Record>
  Persisted<Record> Saved() const {
    return Persisted<Record>(SavesOf(context));
  }
  template <class... Keys>
  levels::Prerequisites After() const {
    return {&Get<Keys>()...};
  }

  GameContext& context;
  IEventBus& bus = context;
};

void Registration::AddFoundations() {
  Add<ICultureInfoProvider, CultureInfoProvider>();
  Add<IJsonSerializer, BelgorJsonSerializer>(true);
  const auto fileOf = [](const DataType& type) {
    return engine::Files::Data() / "PlayerData" / (type.Name() + ".json");
  };
  const auto files = std::make_shared<JsonFileDataPersister>(Get<IJsonSerializer>(), fileOf);
  context.RegisterService<IDataPersister>(WithCaching(WithDefaultsPreInstantiated(files)));
  Add<ICoroutineRunner, engine_support::BelgorCoroutineRunner>();
  context.RegisterService<ui::IPopupManager>(ui::PopupManager::Instance());
}

void Registration::AddSdkServices() {
  auto& ystra = Add<sdk::IYstraService, sdk::YstraService>();
  Add<telemetry::ITrackingService, sdk::YstraTrackingService>(Saved<sdk::TrackingServiceUserData>());
  Add<telemetry::ITrackingFacts, TrackingFacts>();
  Add<sdk::IIdentityProvider, sdk::YstraIdentityProvider>(ystra, Saved<sdk::IdentityUserData>());
  Add<economy::IInventoryService, economy::InMemoryInventoryService>();
  Add<sdk::IDeviceInfoService, sdk::YstraDeviceInfoService>(ystra);
  Add<device::IComplianceHubService, device::ComplianceHubService>(ystra);
}

void Registration::AddResources() {
  Add<engine_support::IResourceProvider, engine_support::BelgorResourcesResourceProvider>();
}

void Registration::AddTimeAndSettings() {
  auto& time = Add<ITimeProvider, TimeProvider>();
  Add<IIdProvider, IdProvider>(time);
  Add<engine_support::ITimerService, engine_support::TimerService>(time);
  Add<IDelayedCallbackService, DelayedCallbackService>(time);
  Add<ui::IGameSpeedService, ui::GameSpeedService>();
  Add<rules::ICacheService, economy::CacheService>(bus);
  Add<ISettingsProvider, contracts::VanillaSettingsService>(contracts::RootSettings::Load());
}

void Registration::AddFlowsAndTexts() {
  Add<IGameScopeHolder, OstrelGameScopeHolder>();
  auto& engineProxy = Add<IEngineProxy, engine_support::BelgorProxyService>();
  Add<IMainThreadInvoker, MainThreadInvoker>(engineProxy);
  auto& queue = Add<IActionQueueExecutor, ActionQueue>(Settings::Get<ActionPrioritySettings>(), engineProxy);
  context.RegisterService<IActionQueue>(queue);
  auto& texts = Add<ui::ILocalizationSource, ui::ResourcesLocalizationSource>();
  Add<ILocalizationProvider, ui::LocalizationService>(texts);
}

void Registration::AddLevels() {
  using namespace levels;
  Add<ILevelJournalService, LevelJournalService>(Saved<LevelJournal>(), Get<ITimeProvider>(), bus);
  auto& progression = Add<ILevelProgressionService, LevelProgressionService>(
      Saved<LevelProgressionData>(), bus, std::make_shared<DefaultLevelProvider>(),
      Settings::Get<LevelProgressionSettings>(), After<sdk::IYstraService>());
  Add<FtueService>(Saved<PlayerFtueData>(), Saved<player_data::PlayerApplicationData>(), bus, progression,
                   After<sdk::IYstraService>());
  Add<ICurrentLevelProgressionService, CurrentLevelProgressionService>(progression);
  Add<tutorials::ITutorialService, NoTutorials>(bus);
  Add<ui::IToastNotificationService, ui::ToastNotificationService>(bus, Get<ui::LocalizationService>());
  Add<scenes::OSceneManager>(context);
}

void Registration::AddRewards() {}

void Registration::AddShop() {}

void Registration::AddWatchers() {
  if (!GlobalContext::IsReleaseBuild) {
    Add<ui::IErrorReportSource, ErrorReportSource>();
    Add<ui::ErrorPopupWatcherService>();
  }
  Add<device::ForcedGameUpdateService>(Get<sdk::IYstraService>(), Get<tutorials::ITutorialService>());
  Add<CacheService>(Get<ITimeProvider>(), Get<IEngineProxy>());
}

void Registration::AddLevelTuning() {
  using namespace levels;
  Add<IActiveLevelManagementService, ActiveLevelManagementService>(Settings::Get<ActiveLevelManagementSettings>(),
                                                                   After<sdk::IYstraService>());
  Add<IEOCALMService, EOCALMService>(Settings::Get<EOCALMSettings>(), Settings::Get<LevelProgressionSettings>(),
                                     After<sdk::IYstraService>());
  Add<DynamicDifficultyService>(Settings::Get<DynamicDifficultySettings>(), Get<ILevelProgressionService>(),
                                Get<LevelJournalService>());
}

}  // namespace

void RegisterServices(GameContext& context) {
  Registration registration(context);
  registration.AddFoundations();
  registration.AddSdkServices();
  registration.AddResources();
  registration.AddTimeAndSettings();
  registration.AddFlowsAndTexts();
  registration.AddLevels();
  registration.AddRewards();
  registration.AddShop();
  registration.AddWatchers();
  registration.AddLevelTuning();
}

IDataPersister& SavesOf(const GameContext& context) {
  return context.GetService<IDataPersister>();
}

}  // namespace app
