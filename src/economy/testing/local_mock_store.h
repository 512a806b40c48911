/*
 * Keeps a product list and two sets of transaction ids, so that a purchase can be followed from
 * its start to its commit. Purchase outcomes arrive through the PurchaseObserved signal, whereas
 * the other requests take a callback. Disposal cancels the outcomes still on their way.
 */
#pragma once

#include <set>

#include "base/task.h"
#include "sdk/commerce/store.h"

namespace economy {

// The SDK's store module without a store: a fixed price list, purchases that succeed after five seconds, and every
// other answer inside its call.
class LocalMockStore final : public sdk::IStore {
 public:
  static constexpr char skuPrefix[] = "com.fenlow.iap.pellarsolitaire.";

  LocalMockStore();
  ~LocalMockStore() override { Dispose(); }

  native::Result SetupProducts(const std::vector<native::StoreBaseProductSelector>& selectors,
                               sdk::StoreSetupProductsCallback callback) override;
  native::Result Purchase(const std::string& productId, const native::Text& funnelId,
                          const native::Text& purchaseUserData) override;
  native::Result Commit(const std::string& transactionId, sdk::StoreCommitCallback callback) override;
  native::Result GetPurchases(sdk::StoreGetPurchasesCallback callback) override;

  // Turns false on disposal, and NativeInstancePtr then returns null.
  bool IsNativeInstanceAvailable() const override { return !disposal.IsCancelled(); }
  native::Pointer NativeInstancePtr() const override {
    return IsNativeInstanceAvailable() ? reinterpret_cast<native::Pointer>(1234) : nullptr;
  }
  void Dispose() override { disposal.Cancel(); }

 private:
  void Offer(const std::string& title, int64_t dollars, const std::string& skuSuffix = {});
  base::Task<> ObserveLater(native::StoreBasePurchase purchase);

  std::vector<native::StoreBaseProduct> products;
  // Ids from Purchase that await their commit. An id is in this set or in `committed`, not in
  // both.
  std::set<std::string> started;
  std::set<std::string> committed;
  base::CancelSource disposal;
};

}  // namespace economy
