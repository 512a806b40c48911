/*
 * Assembles the services that a tool needs to load and play levels. Addressables, resources and
 * culture use their ordinary classes, while tutorials, tracking, rewards and the like get doubles
 * that do nothing or keep their state in memory. The constructor makes the context global, adds
 * the log writer, registers the services and then initializes the addressables. Registration has
 * an order of its own, because some services are built from references to earlier ones.
 */
#include "devtools/testing/mock_app_context.h"

#include "content/service/addressable_labels_service.h"
#include "content/service/addressable_service.h"
#include "content/testing/null_addressable_tracking_manager.h"
#include "contracts/devtools/mock_services.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/in_memory_inventory.h"
#include "economy/rewards/scaled_coins_conversion.h"
#include "economy/settings/economy_settings.h"
#include "economy/testing/dummy_rewards_service.h"
#include "economy/testing/mock_scaled_coins_conversion_service.h"
#include "engine_support/log_writer.h"
#include "engine_support/resources/built_in_resource_provider.h"
#include "engine_support/resources/ostrel_resource_provider.h"
#include "framework/culture_info_provider.h"
#include "framework/flows/action_flow.h"
#include "framework/testing/manual_time_provider.h"
#include "levels/testing/mock_services.h"
#include "liveops/testing/mock_liveops_service.h"
#include "sdk/testing/mocked_identity_provider.h"
#include "telemetry/testing/noop_tracking_service.h"
#include "ui/testing/mock_localization_service.h"

namespace devtools {
namespace {

using namespace framework;

// Drops the flows it is given: they are neither kept nor run, so nothing that a flow would do
// happens in a tool.
class MockActionQueue final : public IActionQueue, public levels::MockService {
 public:
  void Enqueue(std::string_view, std::shared_ptr<ActionFlow>) override {}
  void Execute(std::string_view, std::shared_ptr<ActionFlow>) override {}
};

// Answers false to each question and forgets each change, so play goes on as if no tutorial were
// running or due. HasFinishedTutorial stays false even after MarkTutorialAsFinished, so code that
// waits for a tutorial to be finished would wait for ever.
class MockTutorialService final : public tutorials::ITutorialService, public levels::MockService {
 public:
  void EnterTutorialState() override {}
  bool TryEnterTutorialState() override { return false; }
  void ForceEnterTutorialState(std::string_view) override {}
  void ExitTutorialState() override {}
  bool TryBookTutorial(std::string_view) override { return false; }
  bool HasBookedTutorial() const override { return false; }
  bool IsAnyTutorialRunning() const override { return false; }
  bool IsScriptedTutorialRunning() const override { return false; }
  void SetActiveTutorials(const std::vector<std::string>&) override {}
  bool HasFinishedTutorial(std::string_view) const override { return false; }
  void MarkTutorialAsFinished(std::string_view) override {}
  void UnmarkTutorialAsFinished(std::string_view) override {}
  bool ShowPostcardTutorial() const override { return false; }
  void IncreasePostcardTutorialShownCount() override {}
  bool ShowOneTaskLeftPostcardTutorial() const override { return false; }
  void IncreaseOneTaskLeftPostcardTutorialShownCount() override {}
  bool ShowUndoTutorial() const override { return false; }
  void IncreaseUndoTutorialShownCount() override {}
  bool ShowMissedHoldSlotTutorial() const override { return false; }
  void IncreaseMissedHoldSlotShownCount() override {}
  bool ShowCoinRewardTutorial() const override { return false; }
  void IncreaseCoinRewardTutorialShownCount() override {}
  bool CanShowMetaContextualTutorial() const override { return false; }
  bool IsSeasonPassIntroShown(int64_t) const override { return false; }
  void SetDisplayedSeasonPassIntro(int64_t) override {}
  bool IsSeasonPassIntroDataValid() const override { return false; }
  bool HasFreeNewCardsBeenReceived() const override { return false; }
  void SetFreeNewCardsReceived() override {}
  bool IsWildcardLessonDue() const override { return false; }
};

}  // namespace

// Looks for a replaced section first and falls back on the shipped one. The lookup goes by the
// exact type that RegisterSettings was called with, so asking for a base class of a replaced
// section doesn't find it. The test `isOfType` matters only for the fallback.
base::Object& MockSettingsProvider::GetSettings(std::type_index type, TypeTest isOfType) {
  const auto mock = mockSettings.find(type);
  // The reference points into an object that the map shares. After ClearSettings or a new
  // registration of the same section it stays valid only if someone else still holds that object.
  return mock != mockSettings.end() ? *mock->second : VanillaSettingsService::GetSettings(type, isOfType);
}

MockAppContext::MockAppContext(ScaledCoins scaledCoins) {
  // Comes first, so that whatever is built below and asks for the global context already finds
  // this one.
  GlobalContext::Set(this);
  Add<ILogWriter, engine_support::BelgorLogWriter>(std::make_shared<const LoggingLevelsSettings>(LoggingLevel::Trace));
  RegisterServices(scaledCoins);
  // Waits until all services are registered, since the initialization may then use any of them.
  GetService<content::IAddressableService>().InitializeAddressable();
}

std::unique_ptr<MockAppContext> MockAppContext::CreateIfNoOtherContextExists() {
  // The caller owns the new context and has to keep the pointer for as long as the tool needs it.
  // It is made with the default, so scaled coins count as written.
  return GlobalContext::TryGet() ? nullptr : std::make_unique<MockAppContext>();
}

// The order of the calls is part of the contract: `tracking` goes into the addressables, both go
// into the resource provider, and `inventory` goes into the rewards. A service that needs another
// one must be added after it.
void MockAppContext::RegisterServices(ScaledCoins scaledCoins) {
  using namespace content;
  using namespace engine_support;
  auto& tracking = Add<IAddressableTrackingManager, NullAddressableTrackingManager>();
  auto& addressables = Add<IAddressableService, AddressableService>(tracking);
  Add<IAddressableLabelsService, AddressableLabelsService>();
  Add<ICultureInfoProvider, CultureInfoProvider>();
  // The plain pointer doesn't own the provider. It keeps the concrete type for
  // GetMockSettingsProvider, which must not be called before this line has run, as the pointer is
  // null until then.
  mockSettingsProvider = &Add<ISettingsProvider, MockSettingsProvider>();
  Add<IResourceProvider, OstrelResourcesResourceProvider>(addressables, tracking,
                                                          std::make_shared<BelgorResourcesResourceProvider>());
  levels::AddMockLevelServices(*this);
  // Only the converter takes the economy settings, which is why this choice stands after the
  // settings provider has been added.
  if (scaledCoins == ScaledCoins::Converted) {
    Add<economy::IScaledCoinsConversionService, economy::ScaledCoinsConverter>(Settings::Economy());
  } else {
    Add<economy::IScaledCoinsConversionService, economy::MockScaledCoinsConversionService>();
  }
  Add<sdk::IIdentityProvider, sdk::MockedIdentityProvider>();
  auto& inventory = Add<economy::IInventoryService, economy::InMemoryInventoryService>();
  Add<liveops::ILiveopsService, liveops::MockLiveopsService>();
  Add<economy::IRewardsService, economy::DummyRewardsService>(inventory);
  Add<ILocalizationProvider, ui::MockLocalizationService>();
  Add<IActionQueue, MockActionQueue>();
  Add<tutorials::ITutorialService, MockTutorialService>();
  Add<telemetry::ITrackingService, telemetry::NoopTrackingService>();
  Add<ITimeProvider, ManualTimeProvider>(base::Clock::UtcNow());
  // The doubles of the features come last, so their `add` functions can rely on all the services
  // above.
  for (const MockServices* ofAFeature : MockServices::All()) ofAFeature->add(*this);
}

void MockAppContext::PutAllLevelsInPlay() {
  // Bound by reference, so the new limit is written into the settings themselves and later readers
  // of them see it. With 300 entries in `allLevels` the highest level becomes 300.
  auto& progression = GetSettings<levels::LevelProgressionSettings>();
  progression.progressionMaxLevel = static_cast<int32_t>(progression.allLevels.size());
}

}  // namespace devtools
