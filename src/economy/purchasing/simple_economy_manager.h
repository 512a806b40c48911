#pragma once

#include <filesystem>
#include <map>
#include <set>

#include "economy/purchasing/purchase_handler.h"
#include "framework/disposables.h"

namespace economy {

struct EconomyManagerOptions {
  // Where the SDK keeps its data, within the game's data folder.
  std::string CustomDataFolder{};
};

// Buying through the SDK's economy module. Nothing in the game uses this folder: the shop buys through
// `economy/store/`. The manager sets the store's products up, keeping them in a file for the next start, and then
// collects the purchases of earlier runs. Each of its three flags turns true once, with its event.
class SimpleEconomyManager final : public virtual base::IDisposable {
 public:
  using Handler = std::shared_ptr<PurchaseHandler>;
  using StoreProduct = native::EconomySetupProductsProduct;

  base::Handlers<> StoreProductsBecameAvailable;
  base::Handlers<> PurchasesBecameAvailable;
  base::Handlers<> ResumedPurchasesBecameAvailable;

  SimpleEconomyManager(sdk::IEconomy& economy, const EconomyManagerOptions& options, EconomyTrackingHandler reports);
  ~SimpleEconomyManager() override { Dispose(); }

  bool AreStoreProductsAvailable() const { return areStoreProductsAvailable; }
  // Not before every resumed purchase has its result.
  bool ArePurchasesAvailable() const { return arePurchasesAvailable; }
  bool AreResumedPurchasesAvailable() const { return arePurchasesAvailable; }

  void InitStore(const native::CatalogGetExternalPricesResult& externalPrices);
  const StoreProduct* GetStoreProduct(const std::string& productId) const;
  std::optional<native::EconomyPrice> GetLocalizedPrice(const native::CatalogResolvedProduct& product,
                                                        int32_t amount) const;
  // Null if the purchase did not start.
  Handler Purchase(const native::CatalogResolvedProduct& product, uint32_t amount,
                   const std::optional<native::EconomyPurchaseTrackingMetadata>& metadata = {});
  // Those that have their result and are not committed yet.
  std::vector<Handler> GetResumedPurchases() const;

  void Dispose() override;

 private:
  using Selectors = std::vector<native::CatalogExternalPrice>;

  base::Task<> RunInitStore(Selectors selectors);
  base::Task<> SetUpProducts(Selectors selectors);
  base::Task<> FetchPurchases();
  base::Task<> BeforeAttempt(int32_t attempt) const;
  void LoadProductsFromCache(const Selectors& selectors);
  void WriteCache(const std::vector<StoreProduct>& products) const;
  void SetStoreProducts(const std::vector<StoreProduct>& products);
  Handler RegisterHandler(const std::string& purchaseId);
  void Forget(const std::string& purchaseId);
  void OnResult(const native::Text& purchaseId, PurchaseResult result);
  void AnnouncePurchasesIfAllResumed();
  void ThrowIfDisposed() const;

  sdk::IEconomy& economy;
  std::filesystem::path cacheFile;
  std::shared_ptr<EconomyTrackingHandler> reports;
  std::map<std::string, Handler> activeHandlers;
  std::set<std::string> resumedWithoutResult;
  std::vector<Handler> resumedPurchases;
  std::map<std::string, StoreProduct> productsById;
  framework::CompositeDisposable subscriptions;
  base::CancelSource disposal;
  bool initStoreCalled = false;
  bool areStoreProductsAvailable = false;
  bool arePurchasesAvailable = false;
};

}  // namespace economy
