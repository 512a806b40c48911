/*
 * Sells from a price list that the constructor builds. A purchase of a listed product gets a new
 * transaction id, which goes into `started`, and is observed after a delay; Commit then moves the
 * id to `committed`. Setup, commit and the list of purchases are answered through their callbacks
 * before the call returns.
 */
#include "economy/testing/local_mock_store.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/digest.h"
#include "engine/core/frames.h"

namespace economy {
namespace {

using namespace native;
using enum Result;

constexpr float secondsToPay = 5;
const StoreBaseStatus success;

StoreBaseStatus Failure(const std::string& message) {
  return {StoreBaseStatusCode::YSTRA_STORE_BASE_STATUS_CODE_ERROR, {-1, message}};
}

}  // namespace

LocalMockStore::LocalMockStore() {
  // Prices rise with the pack: hcpack1 costs $0.99 and hcpack4 costs $3.99.
  for (int pack = 1; pack <= 4; ++pack) Offer(fmt::format("hcpack{}", pack), pack - 1, ".test");
  for (int dollars : {0, 1, 2, 3, 4, 5, 7, 9, 14, 19, 24, 34, 49, 74, 99})
    Offer(fmt::format("pricepoint{}", dollars), dollars);
  Offer("pqxpreregistration", 0);
}

// The whole dollars get 99 cents on top: 4 becomes the text "$4.99" and 499 cents.
void LocalMockStore::Offer(const std::string& title, int64_t dollars, const std::string& skuSuffix) {
  products.push_back(
      {skuPrefix + title + skuSuffix, {}, title, fmt::format("${}.99", dollars), dollars * 100 + 99, "USD"});
}

Result LocalMockStore::SetupProducts(const std::vector<StoreBaseProductSelector>& selectors,
                                     sdk::StoreSetupProductsCallback callback) {
  std::vector<StoreBaseProduct> selected = products;
  std::erase_if(selected, [&](const StoreBaseProduct& product) {
    // The id and the type must both match a selector.
    return std::ranges::count(selectors, StoreBaseProductSelector{product.ProductId, product.Type}) == 0;
  });
  callback(success, selected);
  return YSTRA_RESULT_OK;
}

// An unknown product still returns OK: its failure is reported by PurchaseObserved, inside this
// call.
Result LocalMockStore::Purchase(const std::string& productId, const Text&, const Text& purchaseUserData) {
  StoreBasePurchase purchase{.ProductId = productId, .PurchaseUserData = purchaseUserData, .ValidTo = INT64_MAX};
  if (std::ranges::count(products, purchase.ProductId, &StoreBaseProduct::ProductId) == 0) {
    PurchaseObserved(Failure("No product configured in external store for product id (SKU) " + productId), purchase);
  } else {
    // The id is kept before the wait, so Commit knows it by the time the purchase is observed.
    purchase.CorvelTransactionId = *started.insert(base::NewGuid()).first;
    ObserveLater(purchase).Forget();
  }
  return YSTRA_RESULT_OK;
}

// Takes the purchase by value because the coroutine outlives the caller's variable. Disposal
// cancels the wait.
base::Task<> LocalMockStore::ObserveLater(StoreBasePurchase purchase) {
  co_await engine::Frames::RealDelay(secondsToPay, disposal.Token());
  PurchaseObserved(success, purchase);
}

// An id can be committed once. Keeping it in `committed` lets a repeat get another message than an
// id that was never started.
Result LocalMockStore::Commit(const std::string& transactionId, sdk::StoreCommitCallback callback) {
  if (started.erase(transactionId) > 0) {
    committed.insert(transactionId);
    callback(success, transactionId);
    return YSTRA_RESULT_OK;
  }
  callback(
      Failure(committed.contains(transactionId) ? fmt::format("Order with id {} is already committed", transactionId)
                                                : fmt::format("No started order with id {} exists", transactionId)),
      transactionId);
  return YSTRA_RESULT_ERROR;
}

Result LocalMockStore::GetPurchases(sdk::StoreGetPurchasesCallback callback) {
  // The response is empty even while started purchases wait for their commit.
  callback(StoreGetPurchasesResponse());
  return YSTRA_RESULT_OK;
}

}  // namespace economy
