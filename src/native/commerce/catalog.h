/*
 * Describes the calls, status codes and records that the game shares with the native catalog
 * module. Loading and resolving products report through callbacks, while the getters return their
 * result directly, mostly as a lent record that must go back through the free slot declared right
 * after its getter. Each record lists its fields for the bridge, and a static_assert pins its size
 * and offsets, so a field that is added, moved or retyped has to match the library's layout.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"
#include "native/commerce/catalog_products.h"

namespace native {

// Success is 0 in some of these, 1 in others and 3 in one.
ENUM(CatalogLoadProductsStatus, YSTRA_CATALOG_LOAD_PRODUCTS_UNINITIALIZED = 0, YSTRA_CATALOG_LOAD_PRODUCTS_OK = 1,
     YSTRA_CATALOG_LOAD_PRODUCTS_FALLBACK_TO_CACHE = 2, YSTRA_CATALOG_LOAD_PRODUCTS_FAILED = 3,
     YSTRA_CATALOG_LOAD_PRODUCTS_MISCONFIGURED = 4, YSTRA_CATALOG_LOAD_PRODUCTS_DATA_PROVIDER_NOT_FOUND = 5);

// Success is the last value here, and 0 is a failure, so the result can't be tested as a boolean
// or against 0.
ENUM(CatalogLoadBundleResult, YSTRA_CATALOG_LOAD_BUNDLE_ACCESS_DENIED = 0, YSTRA_CATALOG_LOAD_BUNDLE_INVALID_PATH = 1,
     YSTRA_CATALOG_LOAD_BUNDLE_PARSING_ERROR = 2, YSTRA_CATALOG_LOAD_BUNDLE_SUCCESS = 3);

ENUM(CatalogResolveProductGroupsStatus, YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_UNINITIALIZED = 0,
     YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_OK = 1, YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_CACHE_EMPTY = 2,
     YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_SERVER_COMMUNICATION_ERROR = 3,
     YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_DATA_PROVIDER_NOT_FOUND = 4,
     YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_NO_PRODUCT_GROUP_REQUESTED = 5,
     YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_INTERNAL_BACKEND_API_USAGE_ERROR = 6);

ENUM(CatalogGetProductsStatus, YSTRA_CATALOG_GET_PRODUCTS_UNINITIALIZED = 0, YSTRA_CATALOG_GET_PRODUCTS_OK = 1,
     YSTRA_CATALOG_GET_PRODUCTS_CACHE_EMPTY = 2, YSTRA_CATALOG_GET_PRODUCTS_BAD_PRODUCT_GROUP = 3);

// OK is 0 and there is no uninitialized value, so a zeroed status reads as success.
ENUM(CatalogGetProductGroupStatus, YSTRA_CATALOG_GET_PRODUCT_GROUP_OK = 0,
     YSTRA_CATALOG_GET_PRODUCT_GROUP_CACHE_EMPTY = 1, YSTRA_CATALOG_GET_PRODUCT_GROUP_BAD_PRODUCT_GROUP = 2);

ENUM(CatalogGetExternalPricesStatus, YSTRA_CATALOG_GET_EXTERNAL_PRICES_UNINITIALIZED = 0,
     YSTRA_CATALOG_GET_EXTERNAL_PRICES_OK = 1, YSTRA_CATALOG_GET_EXTERNAL_PRICES_CACHE_EMPTY = 2);

// As above, 0 means OK, whereas the load, resolve and get-products statuses use 1 for it.
ENUM(CatalogCachedResolvedProductGroupStatus, YSTRA_CATALOG_CACHED_RESOLVED_PRODUCT_GROUP_STATUS_OK = 0,
     YSTRA_CATALOG_CACHED_RESOLVED_PRODUCT_GROUP_STATUS_NOT_FOUND = 1,
     YSTRA_CATALOG_CACHED_RESOLVED_PRODUCT_GROUP_STATUS_CORRUPTED = 2,
     YSTRA_CATALOG_CACHED_RESOLVED_PRODUCT_GROUP_STATUS_INVALID = 3);

// UNINITIALIZED and NONE are separate values: a default CatalogCacheInfo holds the former.
ENUM(CatalogCacheSource, YSTRA_CATALOG_CACHE_SOURCE_UNINITIALIZED = 0, YSTRA_CATALOG_CACHE_SOURCE_NONE = 1,
     YSTRA_CATALOG_CACHE_SOURCE_BACKEND = 2, YSTRA_CATALOG_CACHE_SOURCE_MANUAL = 3);

ENUM(CatalogResolveProductsStatus, YSTRA_CATALOG_RESOLVE_PRODUCTS_UNINITIALIZED = 0,
     YSTRA_CATALOG_RESOLVE_PRODUCTS_OK = 1, YSTRA_CATALOG_RESOLVE_PRODUCTS_CACHE_EMPTY = 2,
     YSTRA_CATALOG_RESOLVE_PRODUCTS_BAD_PRODUCT_GROUP = 3, YSTRA_CATALOG_RESOLVE_PRODUCTS_DATA_PROVIDER_NOT_FOUND = 4);

struct CatalogCacheInfo {
  int64_t Timestamp = 0;
  CatalogCacheSource Source = {};
  NATIVE_RECORD(CatalogCacheInfo, Timestamp, Source)
};
// The first argument is the size in bytes, the list has the offsets. Timestamp fills bytes 0 to 7,
// Source starts at 8, and the size stays a multiple of the 8 bytes that an int64_t aligns to.
static_assert(LaidOut<CatalogCacheInfo>(16, {0, 8}));

// One resolve can yield both lists, so a caller should read the failed groups as well as the
// successful ones.
struct CatalogProductGroupsHolder {
  std::vector<CatalogResolvedProductGroup> SuccessProductGroups = {};
  std::vector<CatalogResolvedProductGroup> FailedProductGroups = {};
  NATIVE_RECORD(CatalogProductGroupsHolder, SuccessProductGroups, FailedProductGroups)
};
// A list takes 16 bytes in the native layout, which puts the second at 16 and the end at 32.
static_assert(LaidOut<CatalogProductGroupsHolder>(32, {0, 16}));

struct CatalogGetCachedResolvedProductGroupResult {
  CatalogCachedResolvedProductGroupStatus Status = {};
  int64_t Timestamp = 0;
  std::optional<CatalogResolvedProductGroup> ResolvedProductGroup = {};
  // The order here differs from the declarations above: ResolvedProductGroup comes before
  // Timestamp. Keep this order when editing, since the bridge is given the fields by this list.
  NATIVE_RECORD(CatalogGetCachedResolvedProductGroupResult, Status, ResolvedProductGroup, Timestamp)
};
static_assert(LaidOut<CatalogGetCachedResolvedProductGroupResult>(24, {0, 8, 16}));

struct CatalogGetProductsResult {
  CatalogGetProductsStatus Status = {};
  std::vector<CatalogProduct> Products = {};
  NATIVE_RECORD(CatalogGetProductsResult, Status, Products)
};
// Status is followed by padding up to 8, where the 16-byte list begins: 8 + 16 = 24.
static_assert(LaidOut<CatalogGetProductsResult>(24, {0, 8}));

// A default-constructed result has status OK and no ProductGroup, so check the optional too before
// using it.
struct CatalogGetProductGroupResult {
  CatalogGetProductGroupStatus Status = {};
  std::optional<CatalogProductGroup> ProductGroup = {};
  NATIVE_RECORD(CatalogGetProductGroupResult, Status, ProductGroup)
};
// An optional record takes 8 bytes, not the 16 of a list, hence 8 + 8 = 16.
static_assert(LaidOut<CatalogGetProductGroupResult>(16, {0, 8}));

struct CatalogGetExternalPricesResult {
  CatalogGetExternalPricesStatus Status = {};
  std::vector<CatalogExternalPrice> ExternalPrices = {};
  NATIVE_RECORD(CatalogGetExternalPricesResult, Status, ExternalPrices)
};
static_assert(LaidOut<CatalogGetExternalPricesResult>(24, {0, 8}));

struct CatalogDataProviderInfo {
  Text DataProviderId = {};
  std::vector<Text> Arguments = {};
  NATIVE_RECORD(CatalogDataProviderInfo, DataProviderId, Arguments)
};
static_assert(LaidOut<CatalogDataProviderInfo>(24, {0, 8}));

// Descriptors nest three deep: a descriptor lists properties, and each property may name a data
// provider with its arguments.
struct CatalogClientStateDescriptorProperty {
  Text PropertyId = {};
  std::optional<CatalogDataProviderInfo> DataProviderInfo = {};
  NATIVE_RECORD(CatalogClientStateDescriptorProperty, PropertyId, DataProviderInfo)
};
static_assert(LaidOut<CatalogClientStateDescriptorProperty>(16, {0, 8}));

struct CatalogClientStateDescriptor {
  std::vector<CatalogClientStateDescriptorProperty> Properties = {};
  NATIVE_RECORD(CatalogClientStateDescriptor, Properties)
};
static_assert(LaidOut<CatalogClientStateDescriptor>(16, {0}));

// The number in each SLOT is the function's index in the module's table, so it must not be
// renumbered when entries are added or removed; the gaps are indices without a declaration. The
// aliases wrap records in std::optional, because the library may pass or return none.
struct CatalogApi : Api<ModuleId::Catalog> {
  using Descriptor = std::optional<CatalogClientStateDescriptor>;
  using Prices = std::optional<CatalogGetExternalPricesResult>;
  using Group = std::optional<CatalogGetProductGroupResult>;
  using Products = std::optional<CatalogGetProductsResult>;
  using CachedGroup = std::optional<CatalogGetCachedResolvedProductGroupResult>;
  using OnLoaded = Callback<CatalogLoadProductsStatus, CatalogCacheInfo, UserData>;
  using OnResolved = Callback<CatalogResolveProductGroupsStatus, std::optional<CatalogProductGroupsHolder>, UserData>;

  // The outcome arrives in OnLoaded, not as a return value. UserData ties the callback to this
  // call and is filled in by the bridge.
  SLOT(3, load_products, void(OnLoaded, Text dataProviderInstanceId, Descriptor, UserData));
  // Reports in two ways: the returned CatalogLoadBundleResult, where 3 is success, and OnLoaded
  // with a CatalogLoadProductsStatus, where 1 is OK.
  SLOT(4, load_bundled_products, CatalogLoadBundleResult(std::string path, OnLoaded, UserData));
  // The result stays the library's. Copy what is needed, then hand the same value to slot 6; the
  // pairs 7 and 8, 9 and 10, 11 and 12 work alike.
  SLOT(5, get_external_prices, Lent<Prices>());
  SLOT(6, free_external_prices_result, void(Lent<Prices>));
  SLOT(7, get_product_group, Lent<Group>(std::string name));
  SLOT(8, free_product_group_result, void(Lent<Group>));
  SLOT(9, get_products, Lent<Products>(std::string name));
  SLOT(10, free_products_result, void(Lent<Products>));
  SLOT(11, get_cached_resolved_product_group, Lent<CachedGroup>(std::string name));
  SLOT(12, free_cached_resolved_product_group_result, void(Lent<CachedGroup>));
  // Array and Count together are one std::vector of names for the caller. The callback stands
  // before the descriptor here, unlike in load_products, and the order has to stay as the library
  // expects it.
  SLOT(14, resolve_product_groups,
       void(Array<std::string, "productGroupNames">, Count<int32_t>, Text dataProviderInstanceId, OnResolved,
            Descriptor, UserData));
  SLOT(18, clear_cache, void());
  // Returned by value, so nothing has to be freed.
  SLOT(19, get_cache_info, CatalogCacheInfo());
};

}  // namespace native
