#pragma once

#include "contracts/economy/catalog_service.h"
#include "economy/prerequisites.h"
#include "economy/store/store_products.h"

namespace economy {

class StorePurchases;

// The store of the running game. It knows the store's products for every SKU of the catalog, and sells only once the
// store has answered in this run.
class YstraStoreService final : public IStoreService, public virtual base::IDisposable {
 public:
  YstraStoreService(Prerequisites needs, ICatalogService& catalog, telemetry::ITrackingService& tracking,
                    framework::IEventBus& bus, framework::Persisted<StoreUserData> saved);
  ~YstraStoreService() override;

  std::optional<StoreProduct> GetProduct(const StoreSku& sku) override;
  bool AreStoreProductsAvailable(const std::vector<StoreSku>& skus) const override;
  bool UpdatedInThisSession() const override { return products && products->UpdatedInThisSession(); }

  framework::IAsync<PurchaseResponse> Purchase(const StoreSku& sku, const ProductContent& content) override;
  bool IsPurchaseForProductInProgress(const StoreSku& sku) const override;
  void ResumeInterruptedPurchases() override;
  void TrackPurchaseClientTimeout() override { tracker.Track("PurchaseClientTimeOut"); }

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override;

 private:
  void PrefetchProducts();

  Prerequisites needs;
  ICatalogService& catalog;
  framework::IEventBus& bus;
  framework::Persisted<StoreUserData> saved;
  StoreTracker tracker;
  // Both are there from the initialization to the disposal.
  std::unique_ptr<StoreProducts> products;
  std::unique_ptr<StorePurchases> purchases;
  base::Subscription catalogChanges;
  bool isInitialized = false;
};

}  // namespace economy
