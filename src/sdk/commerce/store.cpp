/*
 * Wraps the native store API for purchases. Purchase returns only a Result; the outcome arrives at
 * PurchaseObserved, which the constructor has subscribed. The game then commits the purchase by
 * its transaction id, and until it does, GetPurchases has the purchase observed again. The calls
 * with a callback go through Ask, which also deals with a refusal.
 */
#include "sdk/commerce/store.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

class Store final : public Wrapper<IStore, StoreApi> {
 public:
  Store(const Needs& needs, const StoreConfig& config, const StoreNonNativePurchasesConfig& nonNativeConfig)
      : Wrapper(needs, config, nonNativeConfig) {
    Keep(Subscribe(Api::add_purchase_observer, Api::remove_purchase_observer, nullptr,
                   Route<3>("AddPurchaseObserverCb", std::cref(PurchaseObserved))));
  }

  Result SetupProducts(const std::vector<StoreBaseProductSelector>& selectors,
                       StoreSetupProductsCallback callback) override {
    return Ask(Api::setup_products, selectors, Route<0>("SetupProductsCb", callback));
  }

  Result Purchase(const std::string& productId, const Text& funnelId, const Text& purchaseUserData) override {
    return Call(Api::purchase, productId, funnelId, purchaseUserData);
  }

  Result Commit(const std::string& transactionId, StoreCommitCallback callback) override {
    return Ask(Api::commit, transactionId, Route<1>("CommitCb", callback));
  }

  Result GetPurchases(StoreGetPurchasesCallback callback) override {
    return Ask(Api::get_purchases, Route<2>("GetPurchasesCb", callback));
  }

 private:
  // A refused request gets no answer that would release its handler.
  template <class Slot, class... Values>
  Result Ask(Slot slot, const Values&... values) {
    NativeAllocationsHandler handler;
    // With YSTRA_RESULT_OK the handler has to stay until the answer comes. After another result no
    // answer follows, so the handler is disposed of here.
    const Result result = RequestOnce(slot, handler, nullptr, values...);
    if (result != Result::YSTRA_RESULT_OK) handler.Dispose();
    return result;
  }
};

}  // namespace

std::unique_ptr<IYstraModule> MakeStoreBase(const Needs& needs) {
  // The store base offers callers nothing beyond IYstraModule, so it needs no wrapper class of its
  // own here.
  return MakePassive<StoreBaseApi>(needs);
}

std::unique_ptr<IStore> MakeStore(const Needs& needs, const StoreConfig& config,
                                  const StoreNonNativePurchasesConfig& nonNativePurchasesConfig) {
  return std::make_unique<Store>(needs, config, nonNativePurchasesConfig);
}

}  // namespace sdk
