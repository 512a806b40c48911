/*
 * Describes the purchase records under explicit keys, turns bought content into inventory items
 * and builds both kinds of response.
 */
#include "contracts/economy/purchase.h"

#include "base/type.h"

namespace economy {

DESCRIBE(StoreItem) {
  type.FIELD(Id, {.key = "id"}).FIELD(Payload, {.key = "payload"});
}

DESCRIBE(StoreItemAmount) {
  type.FIELD(Item, {.key = "item"}).FIELD(Amount, {.key = "amount"});
}

DESCRIBE(ProductContent) {
  type.FIELD(ProductId, {.key = "productId"})
      .FIELD(Version, {.key = "version"})
      .FIELD(ResolveIdHash, {.key = "resolveIdHash"})
      .FIELD(StoreSKU, {.key = "storeSKU"})
      .FIELD(ItemAmounts, {.key = "itemAmounts"});
}

std::vector<rules::InventoryItem> ProductContent::Items() const {
  std::vector<rules::InventoryItem> items;
  for (const StoreItemAmount& entry : ItemAmounts) {
    // The cast is unchecked: an id that no ItemType has passes through as an undefined value. The
    // item's Payload is not carried over.
    items.push_back({static_cast<rules::ItemType>(entry.Item.Id), entry.Amount});
  }
  return items;
}

PurchaseResponse PurchaseResponse::Success(Content content, std::string transactionId) {
  return {StoreStatusCode::StoreStatusCodeSuccess, std::move(content), std::move(transactionId)};
}

// TransactionId is left unset, so a failed purchase has none to look up.
PurchaseResponse PurchaseResponse::Failure(StoreStatusCode status, Content content) {
  return {status, std::move(content)};
}

}  // namespace economy
