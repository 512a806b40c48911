/*
 * Describes catalog products to the native side in two forms: as defined, with lists of candidates
 * under keys, and as resolved, with one price and one list of contents. Every struct pairs C++
 * members with a native layout: NATIVE_RECORD lists the fields in native order, and the
 * static_assert below it pins size and offsets at compile time. The members may be declared in
 * another order, so read the offsets against the NATIVE_RECORD list. The small records come first
 * because the larger ones hold them by value or in vectors.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

// Tells which price field of a record counts: InternalPrices or ExternalPrice. Both keep their
// place in the layout whichever type is set, so look at the type before reading either.
ENUM(CatalogPriceType, YSTRA_CATALOG_PRICE_TYPE_UNINITIALIZED = 0, YSTRA_CATALOG_PRICE_TYPE_INTERNAL = 1,
     YSTRA_CATALOG_PRICE_TYPE_EXTERNAL = 2);

ENUM(CatalogProductVisibilityState, YSTRA_CATALOG_PRODUCT_VISIBILITY_UNINITIALIZED = 0,
     YSTRA_CATALOG_PRODUCT_VISIBILITY_ACTIVE = 1, YSTRA_CATALOG_PRODUCT_VISIBILITY_INACTIVE = 2,
     YSTRA_CATALOG_PRODUCT_VISIBILITY_HIDDEN = 3);

// Zero isn't OK here, so a value-initialised CatalogResolvedProduct can't pass for a resolved one
// before its status is set.
ENUM(CatalogResolvedProductStatus, YSTRA_CATALOG_RESOLVED_PRODUCT_UNINITIALIZED = 0,
     YSTRA_CATALOG_RESOLVED_PRODUCT_OK = 1, YSTRA_CATALOG_RESOLVED_PRODUCT_NO_SUCH_PROVIDER = 2,
     YSTRA_CATALOG_RESOLVED_PRODUCT_BAD_UNRESOLVED_PRODUCT = 3, YSTRA_CATALOG_RESOLVED_PRODUCT_SCRIPT_FAILURE = 4,
     YSTRA_CATALOG_RESOLVED_PRODUCT_BAD_RESOLVED_PRODUCT_FROM_SCRIPT = 5,
     YSTRA_CATALOG_RESOLVED_PRODUCT_SERVER_HOOK_FAILURE = 6, YSTRA_CATALOG_RESOLVED_PRODUCT_SERVER_FAILURE = 7);

ENUM(CatalogResolvedProductGroupStatus, YSTRA_CATALOG_RESOLVED_PRODUCT_GROUP_STATUS_UNINITIALIZED = 0,
     YSTRA_CATALOG_RESOLVED_PRODUCT_GROUP_STATUS_OK = 1,
     YSTRA_CATALOG_RESOLVED_PRODUCT_GROUP_STATUS_BAD_PRODUCT_GROUP_NAME = 2,
     YSTRA_CATALOG_RESOLVED_PRODUCT_GROUP_STATUS_BAD_UNRESOLVED_PRODUCT_GROUP = 3,
     YSTRA_CATALOG_RESOLVED_PRODUCT_GROUP_STATUS_SERVER_HOOK_FAILURE = 4);

ENUM(CatalogBackendResolutionDependency, YSTRA_CATALOG_BACKEND_RESOLUTION_DEPENDENCY_NONE = 0,
     YSTRA_CATALOG_BACKEND_RESOLUTION_DEPENDENCY_PRODUCT_GROUP = 1,
     YSTRA_CATALOG_BACKEND_RESOLUTION_DEPENDENCY_PRODUCTS = 2);

struct CatalogContent {
  uint32_t ItemId = 0;
  Text Payload = {};
  uint32_t Amount = 0;
  NATIVE_RECORD(CatalogContent, ItemId, Payload, Amount)
};
// ItemId fills bytes 0 to 3, Payload needs a multiple of 8 and so starts at 8, and Amount at 16
// ends at 20. Four bytes of padding bring the size to 24, the distance between elements of an
// array.
static_assert(LaidOut<CatalogContent>(24, {0, 8, 16}));

struct CatalogInternalPrice {
  uint32_t ItemId = 0;
  Text Payload = {};
  uint32_t Amount = 0;
  NATIVE_RECORD(CatalogInternalPrice, ItemId, Payload, Amount)
};
static_assert(LaidOut<CatalogInternalPrice>(24, {0, 8, 16}));

struct CatalogExternalPrice {
  Text Sku = {};
  NATIVE_RECORD(CatalogExternalPrice, Sku)
};
static_assert(LaidOut<CatalogExternalPrice>(8, {0}));

struct CatalogDisplay {
  Text Key = {};
  Text Value = {};
  NATIVE_RECORD(CatalogDisplay, Key, Value)
};
static_assert(LaidOut<CatalogDisplay>(16, {0, 8}));

struct CatalogMetadata {
  Text Key = {};
  Text Value = {};
  NATIVE_RECORD(CatalogMetadata, Key, Value)
};
static_assert(LaidOut<CatalogMetadata>(16, {0, 8}));

// A product as one player gets it: one price and one list of contents.
struct CatalogResolvedProduct {
  Text ProductId = {};
  Text CatalogVersion = {};
  Text ResolveIdHash = {};
  CatalogProductVisibilityState VisibilityState = {};
  CatalogResolvedProductStatus ProductsStatus = {};
  CatalogPriceType PriceType = {};
  bool IsServerlessPurchase = false;
  CatalogExternalPrice ExternalPrice = {};
  std::vector<CatalogDisplay> Displays = {};
  std::vector<CatalogInternalPrice> InternalPrices = {};
  std::vector<CatalogContent> Contents = {};
  std::vector<CatalogMetadata> Metadata = {};
  std::vector<CatalogContent> BonusContents = {};
  // Displays goes before PriceType here, though it is declared after it. The offsets follow this
  // list, so a change of order here changes what the native side reads in each place.
  NATIVE_RECORD(CatalogResolvedProduct, ProductId, CatalogVersion, ResolveIdHash, VisibilityState, ProductsStatus,
                Displays, PriceType, InternalPrices, ExternalPrice, Contents, Metadata, IsServerlessPurchase,
                BonusContents)
};
// A vector is natively an 8-byte pointer and a 4-byte count, so a small field can follow it
// directly: Displays starts at 32, its count is at 40 and PriceType at 44. In the same way
// Metadata starts at 88 and IsServerlessPurchase stands at 100. BonusContents ends at 116, which
// is rounded up to 120.
static_assert(LaidOut<CatalogResolvedProduct>(120, {0, 8, 16, 24, 28, 32, 44, 48, 64, 72, 88, 100, 104}));

struct CatalogResolvedProductGroup {
  Text ProductGroupId = {};
  Text CatalogVersion = {};
  // The group's status stands apart from the ProductsStatus of each product in it, so check both
  // before using a product.
  CatalogResolvedProductGroupStatus ProductGroupStatus = {};
  std::vector<CatalogDisplay> Displays = {};
  std::vector<CatalogMetadata> Metadata = {};
  std::vector<CatalogResolvedProduct> ResolvedProducts = {};
  NATIVE_RECORD(CatalogResolvedProductGroup, ProductGroupId, CatalogVersion, ProductGroupStatus, Displays, Metadata,
                ResolvedProducts)
};
static_assert(LaidOut<CatalogResolvedProductGroup>(72, {0, 8, 16, 24, 40, 56}));

struct CatalogDisplayCandidate {
  Text Key = {};
  std::vector<CatalogDisplay> Displays = {};
  NATIVE_RECORD(CatalogDisplayCandidate, Key, Displays)
};
static_assert(LaidOut<CatalogDisplayCandidate>(24, {0, 8}));

struct CatalogPriceCandidate {
  Text Key = {};
  CatalogPriceType PriceType = {};
  CatalogExternalPrice ExternalPrice = {};
  std::vector<CatalogInternalPrice> InternalPrices = {};
  NATIVE_RECORD(CatalogPriceCandidate, Key, PriceType, InternalPrices, ExternalPrice)
};
static_assert(LaidOut<CatalogPriceCandidate>(40, {0, 8, 16, 32}));

struct CatalogContentsCandidate {
  Text Key = {};
  std::vector<CatalogContent> Contents = {};
  NATIVE_RECORD(CatalogContentsCandidate, Key, Contents)
};
static_assert(LaidOut<CatalogContentsCandidate>(24, {0, 8}));

// A product as it is defined, with the candidates among which resolving chooses.
struct CatalogProduct {
  Text ProductId = {};
  Text CatalogVersion = {};
  CatalogProductVisibilityState VisibilityState = {};
  bool IsBackendDependent = false;
  bool IsServerlessPurchase = false;
  std::vector<CatalogDisplayCandidate> DisplayCandidates = {};
  std::vector<CatalogPriceCandidate> PriceCandidates = {};
  std::vector<CatalogContentsCandidate> ContentsCandidates = {};
  std::vector<CatalogMetadata> Metadata = {};
  NATIVE_RECORD(CatalogProduct, ProductId, CatalogVersion, VisibilityState, DisplayCandidates, PriceCandidates,
                ContentsCandidates, Metadata, IsBackendDependent, IsServerlessPurchase)
};
// Metadata starts at 72 and its count ends at 84, where the two bools take one byte each, at 84
// and 85.
static_assert(LaidOut<CatalogProduct>(88, {0, 8, 16, 24, 40, 56, 72, 84, 85}));

struct CatalogProductGroup {
  Text CatalogVersion = {};
  CatalogBackendResolutionDependency BackendResolutionDependency = {};
  std::vector<CatalogMetadata> Metadata = {};
  NATIVE_RECORD(CatalogProductGroup, CatalogVersion, Metadata, BackendResolutionDependency)
};
// The enum fits at 20, right after the count of Metadata. Placed before Metadata it would push
// that vector to 16 and the record to 32 bytes.
static_assert(LaidOut<CatalogProductGroup>(24, {0, 8, 20}));

}  // namespace native
