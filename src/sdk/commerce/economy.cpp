/*
 * Wraps the native purchase API for resolved catalog products. The constructor subscribes to the
 * three purchase outcomes and routes them to the handlers of IEconomy. Purchase answers only an
 * id; the outcome comes through one of those handlers, and CommitPurchase takes a purchase id in
 * turn. The two requests with a callback of their own go through RequestOnce.
 */
#include "sdk/commerce/economy.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct Economy final : Wrapper<IEconomy, EconomyApi> {
  Economy(const Needs& needs, const EconomyConfig& config, const EconomyNonNativePurchasesConfig& nonNativeConfig)
      : Wrapper(needs, config, nonNativeConfig) {
    // std::cref lets the routes use the live handler lists. These are still empty during
    // construction, and a copy would never see the handlers that the game adds later.
    Keep(Subscribe(Api::subscribe_to_purchase_updates, Api::unsubscribe_from_purchase_updates, nullptr,
                   Route<0>("SubscribeToPurchaseUpdatesSuccessfulCallback", std::cref(PurchaseSucceeded)),
                   Route<1>("SubscribeToPurchaseUpdatesFailedCallback", std::cref(PurchaseFailed)),
                   Route<2>("SubscribeToPurchaseUpdatesPendingCallback", std::cref(PurchasePending))));
  }

  Text Purchase(const CatalogResolvedProduct& product, uint32_t amount, const Metadata& metadata) override {
    return Take(Api::purchase, Api::free_purchase_id, Api::Product(product), amount, metadata);
  }

  EconomyCommitErrorCode CommitPurchase(const std::string& purchaseId) override {
    // The returned code is the answer; unlike IStore::Commit, this takes no callback.
    return Call(Api::commit_purchase, purchaseId);
  }

  void SetupProducts(const std::vector<CatalogExternalPrice>& selectors,
                     EconomySetupProductsCallback callback) override {
    NativeAllocationsHandler handler;
    RequestOnce(Api::setup_products, handler, nullptr, selectors, Route<3>("SetupProductsCb", callback));
  }

  void FetchPurchasesAndResume(EconomyResumePurchasesResultCallback callback) override {
    NativeAllocationsHandler handler;
    RequestOnce(Api::fetch_purchases_and_resume, handler, nullptr,
                Route<4>("FetchPurchasesAndResumeCallback", callback));
  }

  Api::Price GetLocalizedPrice(const CatalogResolvedProduct& product, int32_t amount) override {
    return Take(Api::get_localized_price, Api::free_price, Api::Product(product), amount);
  }
};

}  // namespace

std::unique_ptr<IEconomy> MakeEconomy(const Needs& needs, const EconomyConfig& config,
                                      const EconomyNonNativePurchasesConfig& nonNativePurchasesConfig) {
  return std::make_unique<Economy>(needs, config, nonNativePurchasesConfig);
}

}  // namespace sdk
