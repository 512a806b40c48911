/*
 * Gives the offers one place to read products by group, so that callers needn't handle a null list
 * from the shop.
 */
#include "features/offers/products.h"

#include "base/lists.h"
#include "contracts/economy/shop_service.h"

namespace offers {

using economy::CatalogGroupId;
using economy::Product;

const std::vector<Product>& ProductsOf(CatalogGroupId group) {
  // Static, because the function returns a reference that must outlive the call.
  static const std::vector<Product> none;
  const std::vector<Product>* products = Services::Shop().GetProducts(group);
  return products ? *products : none;
}

const Product* FindProduct(CatalogGroupId group, const std::string& id) {
  return base::FindBy(ProductsOf(group), &Product::Id, id);
}

const Product* FirstProductOf(CatalogGroupId group) {
  const std::vector<Product>& products = ProductsOf(group);
  return products.empty() ? nullptr : &products.front();
}

std::vector<economy::CatalogItem> ContentsOf(const Product& product) {
  // Checked first, since the deliverables are dereferenced below.
  if (!product.HasDeliverables(Product::DefaultCandidate)) return {};
  return *product.GetDeliverables();
}

}  // namespace offers
