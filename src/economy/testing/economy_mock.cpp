/*
 * Plays the SDK's purchase flow from memory. A purchase becomes an order in `active`; a delayed
 * action or a direct call then raises its outcome as a signal, and a failure or a commit takes the
 * order out again. Orders in `resumable` move to `active` when a fetch is answered, which waits
 * for the first product setup. Delayed work runs through one coroutine that disposal cancels.
 */
#include "economy/testing/economy_mock.h"

#include "engine/core/frames.h"

namespace economy {

using namespace native;

// Both prefixes share one counter, so a purchase and then a resumable order get the numbers 1 and
// 2. Amounts are multiplied in the order's own contents: 50 coins with an amount of 3 become 150.
EconomyMock::Order EconomyMock::NewOrder(const std::string& prefix, const Product& product, uint32_t amount) {
  ThrowIfDisposed();
  const std::string number = std::to_string(++orderCount);
  Order order{{prefix + number, "mock_tx_" + number, 0, product.ProductId, product.ResolveIdHash}, product.Contents};
  for (CatalogContent& content : order.contents) content.Amount *= amount;
  return order;
}

// Returns the id before the delayed outcome is raised. The outcome is fixed here, while Raise
// reads the failure code and the pending reason after the delay.
Text EconomyMock::Purchase(const Product& product, uint32_t amount, const Metadata&) {
  const Order order = NewOrder("mock_purchase_", product, amount);
  const std::string id = *order.purchase.PurchaseId;
  active[id] = order;
  Later([this, id, outcome = DefaultOutcome] { Raise(outcome, id); }).Forget();
  return id;
}

// A given id replaces the generated one. Until Resume moves the order to `active`, the Raise
// methods and CommitPurchase do not find it.
std::string EconomyMock::AddResumablePurchase(const Product& product, uint32_t amount, const Text& purchaseId) {
  Order order = NewOrder("mock_resumable_", product, amount);
  if (purchaseId) order.purchase.PurchaseId = purchaseId;
  resumable[*order.purchase.PurchaseId] = order;
  return *order.purchase.PurchaseId;
}

// Manual matches no branch, so the order just stays active.
void EconomyMock::Raise(AutoOutcome outcome, const std::string& purchaseId) {
  if (outcome == AutoOutcome::Success) RaisePurchaseSucceeded(purchaseId);
  if (outcome == AutoOutcome::Failure) RaisePurchaseFailed(purchaseId, DefaultFailureCode);
  if (outcome == AutoOutcome::Pending) RaisePurchasePending(purchaseId, DefaultPendingReason);
}

// The order stays in `active`, because CommitPurchase must still find it. Contents passed in
// replace those of the order.
void EconomyMock::RaisePurchaseSucceeded(const std::string& purchaseId, const std::optional<Contents>& contents,
                                         const Contents& serverContents) {
  ThrowIfDisposed();
  if (!active.contains(purchaseId)) return;
  const auto& [id, transactionId, type, productId, hash] = active[purchaseId].purchase;
  PurchaseSucceeded(
      {id, transactionId, type, {productId, hash}, contents.value_or(active[purchaseId].contents), serverContents});
}

void EconomyMock::RaisePurchaseFailed(const std::string& purchaseId, EconomyPurchaseErrorCode code) {
  ThrowIfDisposed();
  // Extracting takes the order out before the signal, so a handler that commits it gets the
  // invalid id code. The extracted entry keeps the fields below alive.
  const auto entry = active.extract(purchaseId);
  if (!entry) return;
  const auto& [id, transactionId, type, productId, hash] = entry.mapped().purchase;
  PurchaseFailed({id, transactionId, type, productId, hash, {code}});
}

void EconomyMock::RaisePurchasePending(const std::string& purchaseId, EconomyPurchasePendingReason reason) {
  ThrowIfDisposed();
  if (!active.contains(purchaseId)) return;
  const auto& [id, transactionId, type, productId, hash] = active[purchaseId].purchase;
  PurchasePending({id, transactionId, type, productId, hash, reason});
}

// Being active is enough; no success has to be raised first. A second commit of the same id finds
// nothing to erase.
EconomyCommitErrorCode EconomyMock::CommitPurchase(const std::string& purchaseId) {
  using enum EconomyCommitErrorCode;
  ThrowIfDisposed();
  return active.erase(purchaseId) > 0 ? YSTRA_ECONOMY_COMMIT_ERROR_CODE_OK
                                      : YSTRA_ECONOMY_COMMIT_ERROR_CODE_INVALID_PURCHASE_ID;
}

void EconomyMock::SetupProducts(const std::vector<CatalogExternalPrice>& selectors,
                                sdk::EconomySetupProductsCallback callback) {
  ThrowIfDisposed();
  EconomySetupProductsResult result{.PlatformMessage = ""};
  for (const CatalogExternalPrice& selector : selectors) {
    // Unknown SKUs are left out of the answer. The check comes first because indexing the map
    // would add an empty product.
    if (products.contains(selector.Sku)) result.Products.push_back(products[selector.Sku]);
  }
  // The result was built at the call, so products added during the delay are not in it. The
  // callback runs before the task completes and lets a waiting fetch go on.
  Later([callback, result, setup = firstSetup] {
    if (callback) callback(result);
    setup.TrySetResult();
  }).Forget();
}

void EconomyMock::FetchPurchasesAndResume(sdk::EconomyResumePurchasesResultCallback callback) {
  ThrowIfDisposed();
  // The delay starts after the setup has answered: with 5 seconds each, a setup and a fetch made
  // together answer at 5 and 10 seconds.
  Later([this, callback] { Resume(callback); }, firstSetup.GetTask()).Forget();
}

void EconomyMock::Resume(const sdk::EconomyResumePurchasesResultCallback& callback) {
  std::vector<EconomyActivePurchase> resumed;
  // Emptying `resumable` here means that a second fetch does not report the same orders again.
  for (const auto& [id, order] : std::exchange(resumable, {})) {
    active[id] = order;
    resumed.push_back(order.purchase);
  }
  if (callback) callback(EconomyResumePurchasesResultCode::YSTRA_ECONOMY_RESUME_PURCHASES_RESULT_CODE_SUCCESS, resumed);
  // A separate loop, so that the callback has the whole list before the first outcome is raised.
  for (const EconomyActivePurchase& purchase : resumed) Raise(DefaultOutcome, *purchase.PurchaseId);
}

std::optional<EconomyPrice> EconomyMock::GetLocalizedPrice(const Product& product, int32_t amount) {
  ThrowIfDisposed();
  EconomyPrice price{CatalogPriceType::YSTRA_CATALOG_PRICE_TYPE_EXTERNAL, {"$0.00", 0, "USD"}};
  if (const auto known = products.find(product.ProductId); known != products.end()) {
    // The cents grow with the amount: 299 cents and an amount of 3 give 897.
    price.ExternalPrice = {known->second.Price, known->second.PriceInCents * amount, known->second.Currency};
  }
  return price;
}

// Both waits watch the disposal token, since the actions use `this` and must not run once the mock
// is gone.
base::Task<> EconomyMock::Later(std::function<void()> action, base::Task<> after) const {
  co_await after.WithCancellation(disposal.Token());
  co_await engine::Frames::Delay(ResultDelaySeconds, disposal.Token());
  action();
}

void EconomyMock::ThrowIfDisposed() const {
  if (disposal.IsCancelled()) throw base::ObjectDisposedError("EconomyMock");
}

}  // namespace economy
