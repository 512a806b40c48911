/*
 * Brings the store up and follows purchases from the SDK until they are committed. InitStore
 * starts one background run: products from the cache if it covers them all, then fresh ones, then
 * the open purchases, with the last two retried until they succeed or the manager is disposed.
 * Each purchase has a handler in activeHandlers, where a result from the SDK finds it by id, and a
 * commit takes it out again. Resumed purchases are announced once, when the last of them has its
 * result.
 */
#include "economy/purchasing/simple_economy_manager.h"

#include <algorithm>

#include "base/json.h"
#include "base/type.h"
#include "engine/core/frames.h"
#include "engine/platform/files.h"
#include "sdk/commerce/economy.h"

namespace economy {
namespace {

using namespace native;
using base::Task;
using engine::Files;

constexpr float firstRetryDelaySeconds = 5;
// A cache of another version is ignored, so this must change with the meaning of the cached
// fields. A missing file reads as version 0 and is passed over in the same way.
constexpr int32_t cacheVersion = 2;

// Copied to and from StoreProduct by position, so the order of the fields must match on both
// sides.
struct CachedProduct {
  static void Describe(base::Describing<CachedProduct>& type) {
    type.FIELD(id).FIELD(title).FIELD(price).FIELD(priceInCents).FIELD(currency);
  }

  Text id{};
  Text title{};
  Text price{};
  int64_t priceInCents = 0;
  Text currency{};
};

struct ProductCache {
  static void Describe(base::Describing<ProductCache>& type) { type.FIELD(version).FIELD(products); }

  int32_t version = 0;
  std::vector<CachedProduct> products{};
};

// Fills the first five fields by position and leaves the last three empty. The product is an
// argument of its own because a success keeps its ids in TrackingMetadata, while the other
// responses hold them directly.
PurchaseResult ResultOf(Results kind, const auto& response, const auto& product) {
  return {kind, response.CorvelTransactionId.value_or(""), response.TransactionType, product.ProductId.value_or(""),
          product.ResolvedIdHash.value_or("")};
}

PurchaseResult ResultOf(const EconomySuccessfulPurchaseResponse& response) {
  PurchaseResult result = ResultOf(Results::Succeeded, response, response.TrackingMetadata);
  result.Success = {response.ContentToDeliver, response.ServerDeliveredContent};
  return result;
}

PurchaseResult ResultOf(const EconomyFailedPurchaseResponse& response) {
  PurchaseResult result = ResultOf(Results::Failed, response, response);
  result.Error = response.Error;
  return result;
}

PurchaseResult ResultOf(const EconomyPendingPurchaseResponse& response) {
  PurchaseResult result = ResultOf(Results::Pending, response, response);
  result.PendingReason = response.Reason;
  return result;
}

}  // namespace

SimpleEconomyManager::SimpleEconomyManager(sdk::IEconomy& economy, const EconomyManagerOptions& options,
                                           EconomyTrackingHandler reports)
    : economy(economy),
      cacheFile(Files::Data() / options.CustomDataFolder / "nonSynced" / "economy_products.json"),
      reports(std::make_shared<EconomyTrackingHandler>(std::move(reports))) {
  // One generic lambda serves all three events: the type of the response picks the ResultOf
  // overload, and with it the kind of result.
  const auto onResponse = [this](const auto& response) { OnResult(response.PurchaseId, ResultOf(response)); };
  subscriptions += economy.PurchaseSucceeded.Subscribe(onResponse);
  subscriptions += economy.PurchaseFailed.Subscribe(onResponse);
  subscriptions += economy.PurchasePending.Subscribe(onResponse);
}

void SimpleEconomyManager::InitStore(const CatalogGetExternalPricesResult& externalPrices) {
  ThrowIfDisposed();
  if (externalPrices.Status != CatalogGetExternalPricesStatus::YSTRA_CATALOG_GET_EXTERNAL_PRICES_OK) {
    return reports->OnExternalPricesUnavailable(externalPrices.Status);
  }
  // The flag is set only once the prices are good, so a call that failed on its prices can be made
  // again.
  if (std::exchange(initStoreCalled, true)) return reports->OnInitStoreCalledTwice();
  RunInitStore(externalPrices.ExternalPrices).Forget();
}

// The selectors are taken by value, because the coroutine goes on after InitStore has returned.
Task<> SimpleEconomyManager::RunInitStore(Selectors selectors) {
  LoadProductsFromCache(selectors);
  co_await SetUpProducts(selectors);
  co_await FetchPurchases();
}

// The first attempt starts at once, and later ones wait for a delay that Dispose can cancel.
Task<> SimpleEconomyManager::BeforeAttempt(int32_t attempt) const {
  if (attempt == 0) return {};
  return engine::Frames::Delay(RetryDelaySeconds(firstRetryDelaySeconds, attempt), disposal.Token());
}

// Only a full answer ends the loop: if 10 selectors bring 8 products, that is reported the first
// time and asked for again.
Task<> SimpleEconomyManager::SetUpProducts(Selectors selectors) {
  reports->OnSetupProductsInit(selectors.size());
  bool wasIncomplete = false;
  for (int32_t attempt = 0;; ++attempt) {
    co_await BeforeAttempt(attempt);
    // The callback holds its own copy of the source, so an answer that comes after the wait was
    // cancelled does not touch the coroutine's frame.
    const base::TaskSource<EconomySetupProductsResult> answer;
    economy.SetupProducts(selectors,
                          [answer](const EconomySetupProductsResult& result) { answer.TrySetResult(result); });
    const EconomySetupProductsResult result = co_await answer.GetTask().WithCancellation(disposal.Token());
    if (result.ResultCode != EconomySetupProductsResultCode::YSTRA_ECONOMY_SETUP_PRODUCTS_RESULT_CODE_SUCCESS) {
      reports->OnSetupProductsFailed(result.ResultCode, attempt);
    } else if (result.Products.size() == selectors.size()) {
      reports->OnSetupProductsSucceed(attempt);
      WriteCache(result.Products);
      SetStoreProducts(result.Products);
      co_return;
    } else if (!std::exchange(wasIncomplete, true)) {
      reports->OnSetupProductsIncomplete(selectors.size(), result.Products.size(), attempt);
    }
  }
}

// This goes on inside the callback, so the handlers are there for the results that follow it.
Task<> SimpleEconomyManager::FetchPurchases() {
  constexpr auto success = EconomyResumePurchasesResultCode::YSTRA_ECONOMY_RESUME_PURCHASES_RESULT_CODE_SUCCESS;
  for (int32_t attempt = 0;; ++attempt) {
    co_await BeforeAttempt(attempt);
    const base::TaskSource<std::pair<EconomyResumePurchasesResultCode, std::vector<EconomyActivePurchase>>> answer;
    economy.FetchPurchasesAndResume(
        [answer](auto code, const auto& purchases) { answer.TrySetResult(std::pair(code, purchases)); });
    const auto fetched = co_await answer.GetTask().WithCancellation(disposal.Token());
    if (fetched.first == success) {
      // Each id waits in resumedWithoutResult until OnResult sees its result. With no purchases
      // the set is empty and the announcement follows at once.
      for (const auto& purchase : fetched.second)
        resumedWithoutResult.insert(RegisterHandler(purchase.PurchaseId.value_or(""))->PurchaseId());
      AnnouncePurchasesIfAllResumed();
      co_return;
    }
    reports->OnFetchPurchasesAndResumeFailed(fetched.first);
  }
}

void SimpleEconomyManager::LoadProductsFromCache(const Selectors& selectors) {
  std::vector<StoreProduct> products;
  try {
    const auto cache = base::FromJson<ProductCache>(Files::Read(cacheFile).value_or("{}"));
    if (cache.version != cacheVersion) return;
    for (const auto& [id, title, price, cents, currency] : cache.products)
      products.push_back({id, title, price, cents, currency});
  } catch (const base::Error&) {
    return reports->OnCacheReadFailed(cacheFile.string(), std::current_exception());
  }
  const auto isCached = [&](const CatalogExternalPrice& selector) {
    return std::ranges::count(products, selector.Sku, &StoreProduct::Id) > 0;
  };
  // All or nothing: with A and B selected and just A cached, the cache is not used and the fresh
  // products are awaited.
  if (std::ranges::all_of(selectors, isCached)) SetStoreProducts(products);
}

void SimpleEconomyManager::WriteCache(const std::vector<StoreProduct>& products) const {
  ProductCache cache{cacheVersion};
  for (const auto& [id, title, price, cents, currency] : products)
    cache.products.push_back({id, title, price, cents, currency});
  try {
    Files::Replace(cacheFile, base::ToJson(cache));
  } catch (const base::Error&) {
    // Not thrown on, so SetUpProducts still publishes the products it has just received.
    reports->OnCacheWriteFailed(cacheFile.string(), std::current_exception());
  }
}

// May run twice, with the cached and then the fresh products, but the event comes only the first
// time. Clearing the map ends the pointers that GetStoreProduct has given out.
void SimpleEconomyManager::SetStoreProducts(const std::vector<StoreProduct>& products) {
  productsById.clear();
  for (const StoreProduct& product : products) productsById[product.Id.value_or("")] = product;
  if (!std::exchange(areStoreProductsAvailable, true)) StoreProductsBecameAvailable();
}

// The pointer holds until the next SetStoreProducts, so look the product up again instead of
// keeping it. The answer is null for an unknown id, and for any id before products have come.
const SimpleEconomyManager::StoreProduct* SimpleEconomyManager::GetStoreProduct(const std::string& productId) const {
  ThrowIfDisposed();
  if (productsById.contains(productId)) return &productsById.at(productId);
  reports->OnUnknownStoreProductRequested(productId);
  return nullptr;
}

std::optional<EconomyPrice> SimpleEconomyManager::GetLocalizedPrice(const CatalogResolvedProduct& product,
                                                                    int32_t amount) const {
  ThrowIfDisposed();
  return economy.GetLocalizedPrice(product, amount);
}

SimpleEconomyManager::Handler SimpleEconomyManager::Purchase(
    const CatalogResolvedProduct& product, uint32_t amount,
    const std::optional<EconomyPurchaseTrackingMetadata>& metadata) {
  ThrowIfDisposed();
  const std::string purchaseId = economy.Purchase(product, amount, metadata).value_or("");
  reports->OnPurchaseStarted(purchaseId, product.ProductId.value_or(""), amount);
  if (!purchaseId.empty()) return RegisterHandler(purchaseId);
  reports->OnPurchaseStartFailed(product.ProductId.value_or(""), amount);
  return nullptr;
}

// A copy, so its handlers can be committed in a loop although each commit erases from the member.
std::vector<SimpleEconomyManager::Handler> SimpleEconomyManager::GetResumedPurchases() const {
  ThrowIfDisposed();
  return resumedPurchases;
}

// The subscription captures the id and not the handler, so the handler does not keep itself alive.
// It belongs to the manager: after Dispose a commit no longer reaches Forget.
SimpleEconomyManager::Handler SimpleEconomyManager::RegisterHandler(const std::string& purchaseId) {
  const auto handler = std::make_shared<PurchaseHandler>(economy, reports, purchaseId);
  subscriptions += handler->Committed.Subscribe([this, purchaseId] { Forget(purchaseId); });
  return activeHandlers[purchaseId] = handler;
}

void SimpleEconomyManager::Forget(const std::string& purchaseId) {
  activeHandlers.erase(purchaseId);
  std::erase_if(resumedPurchases, [&](const Handler& handler) { return handler->PurchaseId() == purchaseId; });
}

void SimpleEconomyManager::OnResult(const Text& purchaseId, PurchaseResult result) {
  const std::string id = purchaseId.value_or("");
  // Checked first, since the index operator would add an empty handler for an unknown id.
  if (!activeHandlers.contains(id)) return reports->OnUnknownPurchaseEvent(id, result.Result);
  // This copy keeps the handler alive if a subscriber commits it during Notify, which erases it
  // from the map.
  const Handler handler = activeHandlers[id];
  handler->Notify(std::move(result));
  // The argument has been moved from, so the result is read back from the handler.
  reports->OnPurchaseResult(id, *handler->Result());
  if (resumedWithoutResult.erase(id) == 0) return;
  resumedPurchases.push_back(handler);
  AnnouncePurchasesIfAllResumed();
}

// The set is tested first, so the flag stays untouched while results are missing. Of two resumed
// purchases, the first result returns here and the second raises both events.
void SimpleEconomyManager::AnnouncePurchasesIfAllResumed() {
  if (!resumedWithoutResult.empty() || std::exchange(arePurchasesAvailable, true)) return;
  PurchasesBecameAvailable();
  ResumedPurchasesBecameAvailable();
}

// The subscriptions go first, so no result arrives during the rest. The map is emptied before the
// walk, so a second call reports nothing. The loop reads resumedPurchases, which must therefore be
// cleared after it.
void SimpleEconomyManager::Dispose() {
  subscriptions.Dispose();
  disposal.Cancel();
  for (const auto& [id, handler] : std::exchange(activeHandlers, {})) {
    reports->OnUncommittedPurchaseOnDispose(id, handler->Result(), std::ranges::count(resumedPurchases, handler) > 0);
  }
  resumedWithoutResult.clear();
  resumedPurchases.clear();
}

void SimpleEconomyManager::ThrowIfDisposed() const {
  // The cancelled token also serves as the sign that the manager is disposed.
  if (disposal.IsCancelled()) throw base::ObjectDisposedError("SimpleEconomyManager");
}

}  // namespace economy
