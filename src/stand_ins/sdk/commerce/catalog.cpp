#include "native/commerce/catalog.h"

#include "base/digest.h"
#include "stand_ins/sdk/commerce/catalog_text.h"
#include "stand_ins/sdk/module.h"

namespace stand_ins {
namespace {

using enum CatalogCacheSource;
using enum CatalogCachedResolvedProductGroupStatus;
using enum CatalogGetExternalPricesStatus;
using enum CatalogGetProductGroupStatus;
using enum CatalogGetProductsStatus;
using enum CatalogLoadBundleResult;
using enum CatalogLoadProductsStatus;
using enum CatalogResolvedProductGroupStatus;
using enum CatalogResolveProductGroupsStatus;

std::optional<CatalogDefinition> TryParse(const std::optional<std::string>& text) {
  try {
    if (text) return CatalogDefinition::Parse(*text);
  } catch (const base::FormatError&) {
    base::ReportError(std::current_exception());
  }
  return std::nullopt;
}

// Every player gets the default candidates.
CatalogResolvedProduct Resolve(const CatalogProduct& product) {
  CatalogResolvedProduct resolved{product.ProductId, product.CatalogVersion};
  resolved.ResolveIdHash = fmt::format("{:08x}", base::Fnv1(CallText(product)));
  resolved.VisibilityState = product.VisibilityState;
  resolved.ProductsStatus = CatalogResolvedProductStatus::YSTRA_CATALOG_RESOLVED_PRODUCT_OK;
  resolved.Metadata = product.Metadata;
  if (!product.PriceCandidates.empty()) {
    const CatalogPriceCandidate& price = product.PriceCandidates.front();
    resolved.PriceType = price.PriceType;
    resolved.ExternalPrice = price.ExternalPrice;
    resolved.InternalPrices = price.InternalPrices;
  }
  for (const CatalogContentsCandidate& candidate : product.ContentsCandidates) {
    if (candidate.Key == "default") resolved.Contents = candidate.Contents;
  }
  return resolved;
}

// The cache holds the catalog's text. The command "publish" puts another text on the server.
class Catalog : public Module {
 public:
  using Api = CatalogApi;

  void Start() {
    ReadCache();
    Serve(Api::load_products, [this](Api::OnLoaded answer, const auto&, const auto&) {
      const CatalogLoadProductsStatus status = LoadFromServer();
      Answer(answer, status, info);
    });
    Serve(Api::load_bundled_products, [this](auto path, Api::OnLoaded answer) { return LoadBundle(path, answer); });
    Serve(Api::resolve_product_groups, [this](const auto& names, const auto&, Api::OnResolved answer, const auto&) {
      ResolveGroups(names, answer);
    });
    Serve(Api::get_external_prices, [this] { return Api::Prices(ExternalPrices()); });
    Serve(Api::get_product_group, [this](auto name) { return Api::Group(Group(name)); });
    Serve(Api::get_products, [this](auto name) { return Api::Products(Products(name)); });
    Serve(Api::get_cached_resolved_product_group, [this](auto name) { return Api::CachedGroup(CachedGroup(name)); });
    ServeRelease(Api::free_external_prices_result);
    ServeRelease(Api::free_product_group_result);
    ServeRelease(Api::free_products_result);
    ServeRelease(Api::free_cached_resolved_product_group_result);
    Serve(Api::clear_cache, [this] { ClearCache(); });
    Serve(Api::get_cache_info, [this] { return info; });
    AddCommand("publish", [this](const std::string& text) {
      PublishCatalog(*world, text);
      return "";
    });
  }

 private:
  void ReadCache() {
    world->Db().Execute(
        "CREATE TABLE IF NOT EXISTS catalog_cache (id INTEGER PRIMARY KEY, text TEXT, source INTEGER, time INTEGER)");
    const auto row = world->Db().First("SELECT text, source, time FROM catalog_cache");
    if (row) cached = TryParse((*row)[0].Text());
    if (cached) info = {(*row)[2].Integer(), static_cast<CatalogCacheSource>((*row)[1].Integer())};
  }

  // A text that cannot be read leaves the cache as it is.
  bool FillCache(const std::optional<std::string>& text, CatalogCacheSource source) {
    auto parsed = TryParse(text);
    if (!parsed) return false;
    const int64_t now = world->NowMs();
    world->Db().Execute("REPLACE INTO catalog_cache VALUES (1, ?, ?, ?)", {*text, static_cast<int32_t>(source), now});
    cached = std::move(parsed);
    info = {now, source};
    return true;
  }

  void ClearCache() {
    world->Db().Execute("DELETE FROM catalog_cache");
    cached.reset();
    info = {0, YSTRA_CATALOG_CACHE_SOURCE_NONE};
  }

  CatalogLoadProductsStatus LoadFromServer() {
    if (Failing() || world->IsOffline()) {
      return cached ? YSTRA_CATALOG_LOAD_PRODUCTS_FALLBACK_TO_CACHE : YSTRA_CATALOG_LOAD_PRODUCTS_FAILED;
    }
    const bool filled = FillCache(CatalogOnServer(*world), YSTRA_CATALOG_CACHE_SOURCE_BACKEND);
    return filled ? YSTRA_CATALOG_LOAD_PRODUCTS_OK : YSTRA_CATALOG_LOAD_PRODUCTS_MISCONFIGURED;
  }

  CatalogLoadBundleResult LoadBundle(const std::string& path, Api::OnLoaded answer) {
    if (Failing()) return YSTRA_CATALOG_LOAD_BUNDLE_ACCESS_DENIED;
    const auto text = ReadTextFile(world->folders.nonSynced / path);
    if (!text) return YSTRA_CATALOG_LOAD_BUNDLE_INVALID_PATH;
    // Only the server knows the player's level.
    const std::string decided = DecideConditions(*text, world->Now(), 1);
    if (!FillCache(decided, YSTRA_CATALOG_CACHE_SOURCE_MANUAL)) return YSTRA_CATALOG_LOAD_BUNDLE_PARSING_ERROR;
    Answer(answer, YSTRA_CATALOG_LOAD_PRODUCTS_OK, info);
    return YSTRA_CATALOG_LOAD_BUNDLE_SUCCESS;
  }

  CatalogResolveProductGroupsStatus ResolvingStatus(const std::vector<std::string>& names) const {
    if (names.empty()) return YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_NO_PRODUCT_GROUP_REQUESTED;
    if (!cached) return YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_CACHE_EMPTY;
    if (Failing() || world->IsOffline()) return YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_SERVER_COMMUNICATION_ERROR;
    return YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_OK;
  }

  void ResolveGroups(const std::vector<std::string>& names, Api::OnResolved answer) {
    const CatalogResolveProductGroupsStatus status = ResolvingStatus(names);
    std::optional<CatalogProductGroupsHolder> holder;
    if (status == YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_OK) {
      holder.emplace();
      for (const std::string& name : names) {
        (Find(name) ? holder->SuccessProductGroups : holder->FailedProductGroups).push_back(ResolveGroup(name));
      }
    }
    Answer(answer, status, holder);
  }

  CatalogResolvedProductGroup ResolveGroup(const std::string& name) const {
    const auto* products = Find(name);
    if (!products) return {name, cached->version, YSTRA_CATALOG_RESOLVED_PRODUCT_GROUP_STATUS_BAD_PRODUCT_GROUP_NAME};
    CatalogResolvedProductGroup group{name, cached->version, YSTRA_CATALOG_RESOLVED_PRODUCT_GROUP_STATUS_OK};
    for (const CatalogProduct& product : *products) group.ResolvedProducts.push_back(Resolve(product));
    return group;
  }

  const std::vector<CatalogProduct>* Find(const std::string& name) const {
    if (!cached || !cached->groups.contains(name)) return nullptr;
    return &cached->groups.at(name);
  }

  CatalogGetExternalPricesResult ExternalPrices() const {
    if (!cached || Failing()) return {YSTRA_CATALOG_GET_EXTERNAL_PRICES_CACHE_EMPTY};
    CatalogGetExternalPricesResult result{YSTRA_CATALOG_GET_EXTERNAL_PRICES_OK};
    for (const auto& [sku, cents] : cached->centsBySku) result.ExternalPrices.push_back({sku});
    return result;
  }

  CatalogGetProductGroupResult Group(const std::string& name) const {
    if (!cached || Failing()) return {YSTRA_CATALOG_GET_PRODUCT_GROUP_CACHE_EMPTY};
    if (!Find(name)) return {YSTRA_CATALOG_GET_PRODUCT_GROUP_BAD_PRODUCT_GROUP};
    return {YSTRA_CATALOG_GET_PRODUCT_GROUP_OK, CatalogProductGroup{cached->version}};
  }

  CatalogGetProductsResult Products(const std::string& name) const {
    if (!cached || Failing()) return {YSTRA_CATALOG_GET_PRODUCTS_CACHE_EMPTY};
    if (!Find(name)) return {YSTRA_CATALOG_GET_PRODUCTS_BAD_PRODUCT_GROUP};
    return {YSTRA_CATALOG_GET_PRODUCTS_OK, *Find(name)};
  }

  CatalogGetCachedResolvedProductGroupResult CachedGroup(const std::string& name) const {
    if (Failing()) return {YSTRA_CATALOG_CACHED_RESOLVED_PRODUCT_GROUP_STATUS_CORRUPTED};
    if (info.Source != YSTRA_CATALOG_CACHE_SOURCE_BACKEND || !Find(name)) {
      return {YSTRA_CATALOG_CACHED_RESOLVED_PRODUCT_GROUP_STATUS_NOT_FOUND};
    }
    return {YSTRA_CATALOG_CACHED_RESOLVED_PRODUCT_GROUP_STATUS_OK, info.Timestamp, ResolveGroup(name)};
  }

  std::optional<CatalogDefinition> cached;
  CatalogCacheInfo info{0, YSTRA_CATALOG_CACHE_SOURCE_NONE};
};

}  // namespace

EXPORT_MODULE(Catalog, catalog)

}  // namespace stand_ins
