/*
 * Turns the native catalog's two kinds of record into the game's Product. Both conversions start
 * from Outline, which copies what the records have in common, and then add the coin price, the
 * store SKU and the deliverables. A resolved record has one set of prices and contents, while a
 * defined one has candidates: its prices come from the default candidate, and its contents are
 * kept for each key.
 */
#include "economy/catalog/product_conversion.h"

#include <fmt/core.h>

#include "framework/logging.h"

namespace economy {
namespace {

using namespace native;
using rules::ItemType;

// The callers keep the amount as it is, so 5 of an unknown item become 5 coins.
ItemType ParseItemType(uint32_t id) {
  const auto type = static_cast<ItemType>(id);
  if (base::IsDefined(type)) return type;
  framework::ConsoleLog::Warning(
      fmt::format("ItemType {} do not exist in this client. Replacing it with PellarDuvedodozCoins instead.", id));
  return ItemType::Coins;
}

// The first price in coins wins and the rest are ignored. An unknown item parses as coins, so a
// price in one counts here too. With no match the product costs zero.
rules::Currency CoinPrice(const std::vector<CatalogInternalPrice>& prices) {
  for (const CatalogInternalPrice& price : prices) {
    if (ParseItemType(price.ItemId) == ItemType::Coins) return rules::Coins{static_cast<int32_t>(price.Amount)};
  }
  return rules::Coins::Zero();
}

std::vector<CatalogItem> ItemsOf(const std::vector<CatalogContent>& contents) {
  std::vector<CatalogItem> items;
  for (const auto& [itemId, payload, amount] : contents) {
    items.push_back({ParseItemType(itemId), static_cast<int32_t>(amount), payload.value_or("")});
  }
  return items;
}

// Takes either kind of record. Absent strings become empty ones, and of two metadata entries with
// one key the later value stays.
Product Outline(const auto& record) {
  Product product{.Id = record.ProductId.value_or(""), .Version = record.CatalogVersion.value_or("")};
  for (const auto& [key, value] : record.Metadata) product.Properties[key.value_or("")] = value.value_or("");
  return product;
}

// Both the key and the type have to match. Otherwise the result is a blank candidate, which the
// caller turns into a zero cost or an empty SKU.
CatalogPriceCandidate DefaultPrice(const CatalogProduct& product, CatalogPriceType type) {
  for (const CatalogPriceCandidate& candidate : product.PriceCandidates) {
    if (candidate.Key == Product::DefaultCandidate && candidate.PriceType == type) return candidate;
  }
  return {};
}

}  // namespace

Product ToProduct(const CatalogResolvedProduct& resolved) {
  Product product = Outline(resolved);
  product.Cost = CoinPrice(resolved.InternalPrices);
  product.StoreSku.id = resolved.ExternalPrice.Sku.value_or("");
  // Filed under the default candidate, so that SettingsReader::Items finds the contents when no
  // candidate is named.
  product.Deliverables.Add(std::string(Product::DefaultCandidate), ItemsOf(resolved.Contents));
  product.ResolveIdHash = resolved.ResolveIdHash.value_or("");
  return product;
}

Product ToProduct(const CatalogProduct& defined) {
  using enum CatalogPriceType;
  Product product = Outline(defined);
  product.Cost = CoinPrice(DefaultPrice(defined, YSTRA_CATALOG_PRICE_TYPE_INTERNAL).InternalPrices);
  product.StoreSku.id = DefaultPrice(defined, YSTRA_CATALOG_PRICE_TYPE_EXTERNAL).ExternalPrice.Sku.value_or("");
  for (const auto& [key, contents] : defined.ContentsCandidates)
    product.Deliverables.Add(key.value_or(""), ItemsOf(contents));
  return product;
}

}  // namespace economy
