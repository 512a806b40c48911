/*
 * Runs the economy services in a game context for tests, with a started SDK, mock level services
 * and a given admittance around them. Launch tears down the previous run, starts the SDK, adds the
 * surroundings and then the economy, and steps until the context is initialized. Tests can then
 * change the scene with Enter or publish another catalog.
 */
#include "economy/testing/economy_fixture.h"

#include "contracts/session/level_session.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "economy/catalog/ystra_catalog_service.h"
#include "economy/grants/claims_service.h"
#include "economy/grants/deeplinks_service.h"
#include "economy/grants/item_deliverer_service.h"
#include "economy/grants/livetask_service.h"
#include "economy/grants/pre_registration_service.h"
#include "economy/inventory/grant_journal.h"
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
#include "engine/platform/files.h"
#include "framework/flows/action_queue.h"
#include "framework/flows/game_scope_holder.h"
#include "levels/level_journal.h"
#include "native/commerce/catalog_files.h"
#include "player_data/settings/features/recovery_and_upsell_settings.h"
#include "sdk/modules/identity.h"
#include "sdk/sheet_door.h"
#include "ui/testing/ui_world.h"
#include "ui/toasts/toast_service.h"

namespace economy {
namespace {

using framework::IGameService;

// Refers to the admittance instead of copying it, so a change to that object shows in the next
// Determine. The object must outlive this one.
struct GivenAdmittance final : session::IAdmittanceCalculator {
  explicit GivenAdmittance(const levels::Admittance& admittance) : admittance(admittance) {}
  levels::Admittance Determine() const override { return admittance; }

  const levels::Admittance& admittance;
};

}  // namespace

EconomyTest::EconomyTest() {
  settings->InitializeInventory = true;
  settings->InitializeStoreModule = true;
  settings->InitializeClaims = true;
  settings->InitializeItemDelieverer = true;
  settings->InventoryRegistryPath = "catalog/inventory_registry.txt";
}

EconomyTest::~EconomyTest() {
  ShutDown();
  Close();
}

void EconomyTest::ShutDown() {
  // The services go before the SDK stops, since they hold references into it, such as the store in
  // StorePurchases.
  context.reset();
  if (lifecycle) lifecycle->Remove();
  StopSdk();
}

void EconomyTest::Launch() {
  // A second call acts as a restart of the game: the new services get their handles from the same
  // saves.
  ShutDown();
  context.emplace();
  lifecycle = sdk::YstraLifecycle::Create(StartSdk());
  sdk::Sheets().AlwaysAnswer("Buy");
  SignIn();
  AddSurroundings();
  // The SDK is looked up at each call, so the services follow whatever instance ystra holds.
  // Settings and idleness are always reported as ready, so nothing waits for them.
  AddEconomy({.sdk = [this] { return ystra.get(); },
              .sdkFolder = [this] { return settings->YstraFolder; },
              .isLoggedIn = [this] { return ystra->SessionKeyProvider()->HasSessionKey(); },
              .areSettingsReady = [] { return true; },
              .isIdleAtHome = [] { return true; }});
  context->Start();
  // A failed ASSERT_TRUE returns from this function only, so GoHome is skipped but the calling
  // test goes on.
  ASSERT_TRUE(RunUntil([this] { return context->IsInitialized(); }));
  GoHome();
}

void EconomyTest::LaunchAndOpenShop() {
  Launch();
  // Until then YstraStoreService::Purchase refuses every purchase.
  ASSERT_TRUE(RunUntil([this] { return context->GetService<IStoreService>().UpdatedInThisSession(); }));
  Step(5);
}

void EconomyTest::Enter(scenes::OstrelScene scene, std::any data) {
  auto& queue = context->GetService<framework::IActionQueueExecutor>();
  queue.Suspend();
  // The scope is set before the event, so its listeners already see the new scene, and the queue
  // executes only after they have run.
  context->GetService<framework::IGameScopeHolder>().CurrScope = base::TextOf(scene);
  queue.Prepare();
  context->Publish(scenes::SceneChangedEvent{scenes::OstrelScene::Boot, scene, std::move(data)});
  queue.Execute();
}

void EconomyTest::PublishCatalogWith(std::string_view piece, std::string_view replacement) {
  // Starts from the shipped catalog each time, so a second call does not keep the replacement of
  // the first.
  const std::string shipped = native::CatalogFiles::Read(engine::Files::Shipped() / "catalog").Joined();
  // A piece that is not in the catalog fails here instead of publishing it unchanged.
  ASSERT_TRUE(base::Contains(shipped, piece));
  PublishCatalog(base::ReplaceAll(shipped, piece, replacement));
}

void EconomyTest::PublishCatalog(const std::string& text) {
  // Allows a catalog to be published before the first Launch.
  if (!ystra) StartSdk();
  sdk::Control().Command("catalog.publish", text);
}

// Has to run before AddEconomy, which dereferences tracking.
void EconomyTest::AddSurroundings() {
  using namespace framework;
  tracking = &ui::AddUiServices(*context);
  progression = &levels::AddMockLevelServices(*context);
  progression->levelIndex = 29;
  context->Add<levels::ILevelJournalService, levels::LevelJournalService>(saves.Handle<levels::LevelJournal>(),
                                                                          Services::TimeProvider());
  context->Add<session::IAdmittanceCalculator, GivenAdmittance>(admittance);
  context->Add<ui::IToastNotificationService, ui::ToastNotificationService>(*context, *progression);
  auto& queue = context->Add<IActionQueueExecutor, ActionQueue>(Settings::Get<ActionPrioritySettings>(),
                                                                context->GetService<IEngineProxy>());
  // The same queue under a second interface, so what is added through one is run through the
  // other.
  context->RegisterService<IActionQueue>(queue);
}

// The order matters: services take references to those added before them, and LivetaskService
// looks up the claims service by its interface. A service added inside an argument list is there
// before the one that receives it.
void EconomyTest::AddEconomy(const Prerequisites& needs) {
  framework::GameContext& game = *context;
  const auto& time = Services::TimeProvider();
  auto& inventory = game.Add<IInventoryService, YstraInventoryService>(needs, game);
  // Added under its own type, by which StorePurchases asks for it.
  auto& journal = game.Add<GrantJournal>(inventory, saves.Handle<GrantJournalData>());
  game.Add<PaymentService>(journal, saves.Handle<PaymentsData>(), game);
  auto& catalog = game.Add<ICatalogService, YstraCatalogService>(needs, saves.Handle<CatalogUserData>());
  game.Add<CatalogSettingsMerger>(catalog, needs, game.Add<DynamicRewardsService>());
  game.Add<IClaimsService, ClaimsService>(needs, game, game.Add<IDeeplinksService, DeeplinksService>(needs));
  game.Add<IItemDelivererService, ItemDelivererService>(needs, game);
  game.Add<LivetaskService>(needs, std::vector<const IGameService*>{&game.GetService<IClaimsService>()});
  auto& rewards = game.Add<IRewardsService, RewardsService>();
  game.Add<IScaledCoinsConversionService, ScaledCoinsConversionService>(Settings::Economy(), rewards);
  game.Add<BankruptcyService>(game, time, catalog, saves.Handle<BankruptcyData>());
  game.Add<FreeRecoveryBundleService>(game, catalog, Settings::Get<player_data::FreeRecoveryBundleSettings>(), time,
                                      saves.Handle<FreeRecoveryBundleData>());
  auto& store =
      game.Add<IStoreService, YstraStoreService>(needs, catalog, *tracking, game, saves.Handle<StoreUserData>());
  auto& shop =
      game.Add<IShopService, ShopService>(catalog, store, time, saves.Handle<ShopUserData>(), game, needs.isIdleAtHome);
  game.Add<ShopPurchasesService>(shop, store, game);
  // Comes last because it needs the store. StorePurchases in turn looks it up only when an answer
  // arrives, which avoids a circle.
  game.Add<IPreRegistrationService, PreRegistrationService>(saves.Handle<PreRegistrationUserData>(), needs, store);
}

}  // namespace economy
