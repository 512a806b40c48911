#pragma once
// What the offers ask of the shop's catalog.

#include <string>
#include <vector>

#include "contracts/economy/catalog_group_id.h"
#include "contracts/economy/product.h"

namespace offers {

// Empty for a group that the shop hasn't loaded. It lasts until the catalog changes, so don't keep it.
const std::vector<economy::Product>& ProductsOf(economy::CatalogGroupId group);
// Null if the group has none.
const economy::Product* FindProduct(economy::CatalogGroupId group, const std::string& id);
const economy::Product* FirstProductOf(economy::CatalogGroupId group);
// Empty for a product that gives nothing.
std::vector<economy::CatalogItem> ContentsOf(const economy::Product& product);

}  // namespace offers
