/*
 * Keeps two maps of products by group, one resolved and one unresolved, and answers the game's
 * questions from them without asking the SDK. Initialize makes the manager, fills the maps from
 * its cache and starts a server update without waiting for it. LoadCache and UpdateFromServer both
 * end in ConvertAndCacheAllProducts, which replaces the maps, and then report through
 * ProductsResolved. After that, coming to the home screen starts another update once the last
 * server result is too old.
 */
#include "economy/catalog/ystra_catalog_service.h"

#include <cmath>
#include <set>

#include "base/clock.h"
#include "base/type.h"
#include "economy/catalog/product_conversion.h"
#include "economy/catalog/simple_catalog_manager.h"
#include "economy/home_events.h"
#include "engine/platform/app.h"
#include "player_data/settings/service_settings.h"
#include "sdk/ystra.h"

namespace economy {
namespace {

using framework::ConsoleLog;

// A player who is offline for days still gets the catalog when the network is back.
constexpr int32_t maxRetries = 5000;

std::vector<Product> ToProducts(const auto& records) {
  std::vector<Product> products;
  for (const auto& record : records) products.push_back(ToProduct(record));
  return products;
}

// A group that the manager did not deliver reads as an empty list, the same as a group without
// products.
std::vector<Product> ProductsIn(const auto& groups, CatalogGroupId group) {
  const auto found = groups.find(group);
  return found == groups.end() ? std::vector<Product>() : found->second;
}

// Reads the exception in flight, so it has to be called from inside a catch block.
void LogFailure(const std::string& operation) {
  ConsoleLog::Error("YstraCatalogService." + operation + " failed: " + base::FullText(std::current_exception()));
}

}  // namespace

DESCRIBE(CatalogUserData) {
  type.FIELD(appVersion);
}

YstraCatalogService::YstraCatalogService(Prerequisites needs, framework::Persisted<CatalogUserData> saved)
    : needs(std::move(needs)), saved(saved) {}

YstraCatalogService::~YstraCatalogService() {
  Dispose();
}

std::vector<Product> YstraCatalogService::GetProductGroup(CatalogGroupId group) const {
  return ProductsIn(productGroups, group);
}

std::vector<Product> YstraCatalogService::GetProductGroupUnresolved(CatalogGroupId group) const {
  return ProductsIn(productGroupsUnresolved, group);
}

// The set drops duplicates: a SKU sold in two groups is listed once. Only the resolved map is
// read, and free products are left out.
std::vector<StoreSku> YstraCatalogService::GetAllStoreSkus() const {
  std::set<StoreSku> skus;
  for (const auto& [group, products] : productGroups) {
    for (const Product& product : products) {
      if (!product.IsFree()) skus.insert(product.StoreSku);
    }
  }
  return {skus.begin(), skus.end()};
}

// Does nothing before Initialize has finished, so the manager exists by the time an update starts
// from here.
void YstraCatalogService::ResolveAllProductsOnline() {
  if (isInitialized && !disposal.IsCancelled()) UpdateFromServer().Forget();
}

base::Routine YstraCatalogService::Initialize() {
  co_yield needs.SdkReady();
  co_yield base::Until(needs.areSettingsReady);
  maxHoursBetweenUpdates = Settings::Get<player_data::CatalogSettings>().maxHoursBetweenUpdates;
  CreateManager();
  // Has to run before any operation starts, because ClearCache does nothing while one is under
  // way. After clearing, LoadCache can fall back on the shipped catalog.
  DropCacheOfOtherVersion();
  co_yield base::ToRoutine(LoadCache());
  UpdateFromServer().Forget();
  isInitialized = true;
  subscriptions += OnFocusAtHome(Services::EventBus(), [this] { UpdateIfOld(); });
  subscriptions += OnArrivalAtHome(Services::EventBus(), [this] { UpdateIfOld(); });
}

// The destructor calls this too, so it must bear a second call, and one before Initialize has made
// the manager.
void YstraCatalogService::Dispose() {
  disposal.Cancel();
  subscriptions.Dispose();
  if (manager) manager->Dispose();
}

void YstraCatalogService::CreateManager() {
  sdk::Ystra& ystra = *needs.sdk();
  CatalogManagerOptions options{.CustomDataFolder = needs.sdkFolder(),
                                .UseBundledCatalog = true,
                                .UseUnresolvedProducts = true,
                                .MaxRetries = maxRetries};
  // The text of each enum value is the group's id in the SDK. ConvertAndCacheAllProducts looks the
  // groups up by the same text.
  for (CatalogGroupId group : base::ValuesOf<CatalogGroupId>()) options.ProductGroupIds.push_back(base::TextOf(group));
  manager = std::make_unique<SimpleCatalogManager>(Required(ystra.Catalog(), "Catalog"),
                                                   Required(ystra.SessionKeyProvider(), "SessionKeyProvider"),
                                                   std::move(options), CatalogTrackingHandler(ystra.Tracking()));
}

void YstraCatalogService::DropCacheOfOtherVersion() {
  if (saved.Value().appVersion == engine::App::Version()) return;
  manager->ClearCache();
  // Saved only after the cache is cleared; if clearing throws, the next start tries again.
  saved.Modify([](CatalogUserData& data) { data.appVersion = engine::App::Version(); });
}

base::Task<> YstraCatalogService::LoadCache() {
  try {
    co_await manager->LoadCachedProducts(disposal.Token());
    // Asks for the products instead of checking the operation's result. With any group unresolved,
    // the source stays as it was and the server update has to bring the catalog.
    if (!manager->AreProductsAvailable()) co_return;
    ConvertAndCacheAllProducts();
    source = ProductsResolutionSource::CACHE;
    ProductsResolved(false, source);
  } catch (const base::CancelledError&) {
    throw;
  } catch (const std::exception&) {
    LogFailure("LoadCache");
  }
}

base::Task<> YstraCatalogService::UpdateFromServer() {
  // A second caller returns at once and does not wait for the running update. Each path below,
  // cancelled or failed, reaches the reset at the end; otherwise no further update could start.
  if (std::exchange(isUpdatingFromServer, true)) co_return;
  try {
    CatalogOperationResult result = co_await manager->UpdateCatalog(disposal.Token());
    if (result == CatalogOperationResult::Success) result = co_await manager->ResolveProducts(disposal.Token());
    if (result == CatalogOperationResult::Success) {
      const bool hasChanged = ConvertAndCacheAllProducts();
      source = ProductsResolutionSource::SERVER;
      // Set only by a server success. A cache load or a failed update leaves it alone, so the next
      // visit to the home screen can try again.
      lastResolutionTime = Services::TimeProvider().Now();
      ProductsResolved(hasChanged, source);
    }
  } catch (const base::CancelledError&) {
    // The game is closing.
  } catch (const std::exception&) {
    LogFailure("UpdateFromServer");
  }
  isUpdatingFromServer = false;
}

void YstraCatalogService::UpdateIfOld() {
  // A clock that was set back must not stop the updates.
  const double hours = std::abs((Services::TimeProvider().Now() - lastResolutionTime).TotalHours());
  // With a limit of 12, a result from 10:00 is renewed after 22:00, not at 22:00 sharp. If the
  // clock now shows 20:00 of the day before, the difference of -14 counts as 14 and also starts an
  // update.
  if (hours > maxHoursBetweenUpdates) ResolveAllProductsOnline();
}

bool YstraCatalogService::ConvertAndCacheAllProducts() {
  // Built aside first, so that a conversion that throws leaves the old products in place.
  Groups resolved;
  Groups unresolved;
  for (CatalogGroupId group : base::ValuesOf<CatalogGroupId>()) {
    const std::string id = base::TextOf(group);
    if (const auto* found = manager->GetResolvedProductGroup(id)) resolved[group] = ToProducts(found->ResolvedProducts);
    if (const auto* found = manager->GetUnresolvedProductGroup(id))
      unresolved[group] = ToProducts(found->ProductsResult.Products);
  }
  // Must come before the move. Only resolved groups are compared, so a change in the unresolved
  // ones alone answers false.
  const bool hasChanged = resolved != productGroups;
  productGroups = std::move(resolved);
  productGroupsUnresolved = std::move(unresolved);
  std::vector<std::string> skus;
  for (const StoreSku& sku : GetAllStoreSkus()) skus.push_back(sku.id);
  ConsoleLog::Info("YstraCatalogService.CollectStoreSkus skus: " + base::Join(skus, ", "));
  return hasChanged;
}

}  // namespace economy
