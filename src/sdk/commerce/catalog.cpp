/*
 * Implements the catalog by forwarding each operation to a slot of the native function table.
 * Loading and resolving answer through one-shot callbacks, while the getters copy a lent result
 * and give it back at once.
 */
#include "sdk/commerce/catalog.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct Catalog final : Wrapper<ICatalog, CatalogApi> {
  using Wrapper::Wrapper;

  void LoadProducts(CatalogLoadProductsCallback callback, const Text& provider, const Descriptor& descriptor) override {
    // The handler need not be kept, since the first answer disposes it. The null dispatcher
    // selects the module's default.
    NativeAllocationsHandler handler;
    RequestOnce(Api::load_products, handler, nullptr, Route<1>("LoadProductsLoadProductsCallback", callback), provider,
                descriptor);
  }

  CatalogLoadBundleResult LoadBundledProducts(const std::string& path, CatalogLoadProductsCallback callback) override {
    NativeAllocationsHandler handler;
    // Values follow the order of the slot's parameters, so here the route comes after the path.
    return RequestOnce(Api::load_bundled_products, handler, nullptr, path,
                       Route<2>("LoadBundledProductsLoadProductsCallback", callback));
  }

  void ResolveProductGroups(const std::vector<std::string>& names, CatalogResolveProductGroupsCallback callback,
                            const Text& provider, const Descriptor& descriptor) override {
    NativeAllocationsHandler handler;
    RequestOnce(Api::resolve_product_groups, handler, nullptr, names, provider,
                Route<3>("ResolveProductGroupsResolveProductGroupsCallback", callback), descriptor);
  }

  // Each getter pairs its slot with the matching release slot, which is called even when the
  // result is null.
  Api::Prices GetExternalPrices() override { return Take(Api::get_external_prices, Api::free_external_prices_result); }

  Api::Group GetProductGroup(const std::string& name) override {
    return Take(Api::get_product_group, Api::free_product_group_result, name);
  }

  Api::Products GetProducts(const std::string& name) override {
    return Take(Api::get_products, Api::free_products_result, name);
  }

  Api::CachedGroup GetCachedResolvedProductGroup(const std::string& name) override {
    return Take(Api::get_cached_resolved_product_group, Api::free_cached_resolved_product_group_result, name);
  }

  void ClearCache() override { Call(Api::clear_cache); }
  // This result comes through a plain Call, so there is no release slot to pair it with.
  CatalogCacheInfo GetCacheInfo() override { return Call(Api::get_cache_info); }
};

}  // namespace

std::unique_ptr<ICatalog> MakeCatalog(const Needs& needs) {
  return std::make_unique<Catalog>(needs);
}

}  // namespace sdk
