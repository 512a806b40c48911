#pragma once

#include <map>
#include <memory>

#include "base/task.h"
#include "base/time.h"
#include "contracts/economy/catalog_service.h"
#include "economy/prerequisites.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"

namespace economy {

class SimpleCatalogManager;

struct CatalogUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<CatalogUserData>& type);

  // Of the game that filled the SDK's cache. Another version begins without it.
  std::string appVersion;
};

// Starts from the cached catalog and updates it from the server in the background: at the start, and on the home screen
// once it is old. Whatever is wrong with a catalog, the service gets ready and keeps the products that it had.
class YstraCatalogService final : public ICatalogService, public virtual base::IDisposable {
 public:
  YstraCatalogService(Prerequisites needs, framework::Persisted<CatalogUserData> saved);
  ~YstraCatalogService() override;

  std::vector<Product> GetProductGroup(CatalogGroupId group) const override;
  std::vector<Product> GetProductGroupUnresolved(CatalogGroupId group) const override;
  std::vector<StoreSku> GetAllStoreSkus() const override;
  bool AreProductsAvailable() const override { return source != ProductsResolutionSource::NONE; }
  ProductsResolutionSource ResolutionSource() const override { return source; }
  void ResolveAllProductsOnline() override;

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override;

 private:
  using Groups = std::map<CatalogGroupId, std::vector<Product>>;

  void CreateManager();
  void DropCacheOfOtherVersion();
  base::Task<> LoadCache();
  base::Task<> UpdateFromServer();
  void UpdateIfOld();
  // Answers whether the products have changed. If it fails, they have not.
  bool ConvertAndCacheAllProducts();

  Prerequisites needs;
  framework::Persisted<CatalogUserData> saved;
  std::unique_ptr<SimpleCatalogManager> manager;
  Groups productGroups;
  Groups productGroupsUnresolved;
  ProductsResolutionSource source = ProductsResolutionSource::NONE;
  base::DateTime lastResolutionTime;
  int32_t maxHoursBetweenUpdates = 12;
  bool isUpdatingFromServer = false;
  bool isInitialized = false;
  base::CancelSource disposal;
  framework::CompositeDisposable subscriptions;
};

}  // namespace economy
