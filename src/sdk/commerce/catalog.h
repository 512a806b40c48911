#pragma once

#include "native/commerce/catalog.h"
#include "sdk/ystra_module.h"

namespace sdk {

using CatalogLoadProductsCallback = std::function<void(CatalogLoadProductsStatus, const CatalogCacheInfo&)>;
using CatalogResolveProductGroupsCallback =
    std::function<void(CatalogResolveProductGroupsStatus, const std::optional<CatalogProductGroupsHolder>&)>;

// The library's cache of the product catalog. Every callback is called once.
struct ICatalog : public virtual IYstraModule {
  using Descriptor = std::optional<CatalogClientStateDescriptor>;

  // Fills the cache from the server.
  virtual void LoadProducts(CatalogLoadProductsCallback callback, const Text& dataProviderInstanceId = {},
                            const Descriptor& clientStateDescriptor = {}) = 0;
  // Fills it from a file among the library's unsynchronised data. The callback follows only on success.
  virtual CatalogLoadBundleResult LoadBundledProducts(const std::string& bundledProductsPath,
                                                      CatalogLoadProductsCallback callback) = 0;
  virtual void ResolveProductGroups(const std::vector<std::string>& productGroupNames,
                                    CatalogResolveProductGroupsCallback callback,
                                    const Text& dataProviderInstanceId = {},
                                    const Descriptor& clientStateDescriptor = {}) = 0;

  virtual std::optional<CatalogGetExternalPricesResult> GetExternalPrices() = 0;
  virtual std::optional<CatalogGetProductGroupResult> GetProductGroup(const std::string& name) = 0;
  virtual std::optional<CatalogGetProductsResult> GetProducts(const std::string& name) = 0;
  virtual std::optional<CatalogGetCachedResolvedProductGroupResult> GetCachedResolvedProductGroup(
      const std::string& name) = 0;
  virtual void ClearCache() = 0;
  virtual CatalogCacheInfo GetCacheInfo() = 0;
};

std::unique_ptr<ICatalog> MakeCatalog(const Needs& needs);

}  // namespace sdk
