#pragma once

#include "contracts/economy/product.h"
#include "native/commerce/catalog_products.h"

namespace economy {

// An item that this version of the game doesn't know becomes coins, with a warning.
Product ToProduct(const native::CatalogResolvedProduct& resolved);
// Fails where two candidates of contents have one key.
Product ToProduct(const native::CatalogProduct& defined);

}  // namespace economy
