/*
 * Opens the store once the SDK and the catalog are ready, fetches its products for the catalog's
 * SKUs, and checks a purchase before StorePurchases takes it over. Products and purchases are null
 * before Initialize and after Dispose; the queries then find no product and no purchase in
 * progress.
 */
#include "economy/store/ystra_store_service.h"

#include <algorithm>

#include "base/json.h"
#include "base/type.h"
#include "economy/manager_reporter.h"
#include "economy/store/store_purchases.h"
#include "sdk/ystra.h"

namespace economy {

using framework::Log;

YstraStoreService::YstraStoreService(Prerequisites needs, ICatalogService& catalog,
                                     telemetry::ITrackingService& tracking, framework::IEventBus& bus,
                                     framework::Persisted<StoreUserData> saved)
    : needs(std::move(needs)), catalog(catalog), bus(bus), saved(saved), tracker(tracking) {}

YstraStoreService::~YstraStoreService() = default;

base::Routine YstraStoreService::Initialize() {
  co_yield needs.SdkReady();
  co_yield Ready(catalog);
  // Set before anything below is tracked, so that StoreInitialized already carries the country.
  tracker.countryCode = CountryCodeOf(needs.sdk()->DeviceInfo());
  sdk::IStore& store = Required(needs.sdk()->Store(), "Store");
  purchases = std::make_unique<StorePurchases>(store, tracker, bus);
  products = std::make_unique<StoreProducts>(store, saved, tracker);
  tracker.Track("StoreInitialized", {products->Count()});
  // The catalog may have resolved its products before the subscription below exists, so they are
  // fetched once here and again on each later change.
  PrefetchProducts();
  catalogChanges = catalog.ProductsResolved.Subscribe([this](bool hasChanged, ProductsResolutionSource) {
    if (hasChanged) PrefetchProducts();
  });
  isInitialized = true;
}

void YstraStoreService::Dispose() {
  // Goes first, because its handler uses products, which is freed below.
  catalogChanges.Dispose();
  purchases.reset();
  products.reset();
}

void YstraStoreService::PrefetchProducts() {
  if (catalog.AreProductsAvailable()) products->Prefetch(catalog.GetAllStoreSkus());
}

std::optional<StoreProduct> YstraStoreService::GetProduct(const StoreSku& sku) {
  if (AreStoreProductsAvailable({sku})) return *products->Find(sku);
  tracker.Track("TryingToGetNotAvailableProduct", {sku.id, products ? products->Count() : 0});
  return std::nullopt;
}

bool YstraStoreService::AreStoreProductsAvailable(const std::vector<StoreSku>& skus) const {
  // An empty list gives true, even before the initialization.
  return std::ranges::all_of(skus, [this](const StoreSku& sku) { return products && products->Find(sku); });
}

framework::IAsync<PurchaseResponse> YstraStoreService::Purchase(const StoreSku& sku, const ProductContent& content) {
  const std::string json = base::ToJson(content, base::mappedJson);
  Log::Info("Trying to initiate purchase for product: " + sku.id);
  tracker.Track("InitiatingPurchase", {sku.id, json});
  // This check comes first for a reason: a found product means that Initialize has got past
  // creating purchases, so Begin can be called without a null check.
  if (!AreStoreProductsAvailable({sku})) {
    Log::Error("Purchase No product available sku: " + sku.id);
    tracker.Track("PurchaseFailed", {"NoProductAvailable", PurchaseRequestType::Standard, sku.id, json});
  } else if (IsPurchaseForProductInProgress(sku)) {
    Log::Error("Purchase for product is already in progress");
    tracker.Track("PurchaseFailed", {"ProductPurchaseAlreadyInProgress", PurchaseRequestType::Standard, sku.id, json});
  } else if (!UpdatedInThisSession()) {
    Log::Error("Purchase products was NOT updated in this session");
    tracker.Track("PurchaseFailed", {"NoUpdateThisSession", sku.id, json});
  } else {
    return purchases->Begin(sku, content);
  }
  // A refusal fails the promise itself, whereas a failure after Begin arrives as a
  // PurchaseResponse in a promise that succeeds.
  return framework::Async<PurchaseResponse>::Failed();
}

bool YstraStoreService::IsPurchaseForProductInProgress(const StoreSku& sku) const {
  return purchases && purchases->IsInProgress(sku);
}

void YstraStoreService::ResumeInterruptedPurchases() {
  if (purchases) purchases->ResumeInterrupted();
}

}  // namespace economy
