/*
 * Makes the shop's cards out of the store's products. CardsOf finds the catalogue group and the
 * number of cards in a table, fetches the products and has CardOf turn each into a card. The
 * service's order decides which products are in the view, and sorting by price comes after that
 * cut.
 */
#include "features/shop/screen/shop_cards.h"

#include <algorithm>

#include "base/type.h"
#include "contracts/economy/shop_service.h"

namespace shop {
namespace {

using economy::CatalogGroupId;
using economy::Product;

// Stands for no limit, as it is only compared with the number of products: of 6 products, all 6
// are taken.
constexpr size_t all = 999;

struct GroupRow {
  CatalogGroupId catalogGroup;
  size_t inNormalView;
  size_t inExpandedView;
};

// By ShopGroup.
constexpr GroupRow groups[] = {
    {CatalogGroupId::PQXStoreSpecialOfferInShop, 1, all}, {CatalogGroupId::PQXStoreFeaturedPacks, 1, 1},
    {CatalogGroupId::PQXStoreBundlePacks, 2, all},        {CatalogGroupId::PQXStoreBoosterPacks, 0, all},
    {CatalogGroupId::PQXStoreFreeGift, 1, all},           {CatalogGroupId::PQXStoreCoinPacks, 2, all},
};

// The first match wins, so a product with both Popular and Sale is tagged as popular.
std::string TagKeyOf(const Product& product) {
  if (product.HasProperty("Popular")) return "Meta.Shop.PopularChoice";
  if (product.HasProperty("Best")) return "Meta.Shop.BestValue";
  return product.HasProperty("Sale") ? "Meta.GenericOffer.Sale" : "";
}

ShopCard CardOf(const Product& product) {
  ShopCard card{.BundleName = product.Id, .TagKey = TagKeyOf(product)};
  if (const auto* contents = product.GetDeliverables()) card.Contents = *contents;
  card.Cents = Services::Shop().GetProductPriceCents(&product);
  // An empty text leaves Price unset, which hides the button on the card.
  if (std::string price = Services::Shop().GetProductPrice(&product, ""); !price.empty()) card.Price = price;
  if (product.HasProperty("More")) card.More = product.GetProperty("More");
  if (product.HasProperty("IconSize")) card.IconSize = product.GetPropertyInt("IconSize");
  return card;
}

}  // namespace

SETTINGS_SECTION(ShopBundleImageSettings);

DESCRIBE(ShopBundleImage) {
  type.FIELD(Type).FIELD(SpriteAssetPath);
}

DESCRIBE(ShopBundleImageSettings) {
  type.FIELD(bundleImages);
}

std::vector<ShopCard> CardsOf(ShopGroup group, ViewType view) {
  // The group's number is the index, so the rows must keep the order of ShopGroup, with one for
  // each group.
  const GroupRow& row = groups[static_cast<size_t>(group)];
  const std::vector<Product>* products = Services::Shop().GetProducts(row.catalogGroup);
  if (!products) return {};
  const bool isExpanded = view == ViewType::ExpandedView;
  const size_t count = std::min(products->size(), isExpanded ? row.inExpandedView : row.inNormalView);
  std::vector<ShopCard> cards;
  for (size_t index = 0; index < count; ++index) cards.push_back(CardOf((*products)[index]));
  // Stable, so cards of equal price stay in the service's order. The normal view keeps that order
  // throughout.
  if (isExpanded) std::ranges::stable_sort(cards, {}, &ShopCard::Cents);
  return cards;
}

}  // namespace shop
