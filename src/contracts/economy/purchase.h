/*
 * Carries a purchase from request to result: ProductContent names the product and its items, and
 * PurchaseResponse returns them with a status and perhaps a transaction id.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "base/enum.h"
#include "base/text.h"
#include "rules/economy/inventory_item.h"

namespace economy {

ENUM(StoreStatusCode, StoreStatusCodeSuccess = 0, StoreStatusCodeError = 1, StoreStatusCodeCancelled = 2,
     StoreStatusCodePending = 3, StoreStatusCodeRejected = 4, StoreFailedToUpdateProducts = 5);

// Zero is a failure here, whereas zero in StoreStatusCode means success.
ENUM(ShopUpdateProductsResult, ErrorNoInternet = 0, ErrorShopUpdate = 1, RequestInProgress = 2, Success = 3,
     Timeout = 4);

inline bool IsSuccess(StoreStatusCode code) {
  return code == StoreStatusCode::StoreStatusCodeSuccess;
}

// A player who cancels has made no error.
inline bool IsError(StoreStatusCode code) {
  // Pending counts as an error. Cancelled and StoreFailedToUpdateProducts satisfy neither
  // IsSuccess nor IsError, so the two functions are not opposites.
  return code == StoreStatusCode::StoreStatusCodeError || code == StoreStatusCode::StoreStatusCodePending ||
         code == StoreStatusCode::StoreStatusCodeRejected;
}

struct StoreItem {
  static void Describe(base::Describing<StoreItem>& type);

  // The number of a rules::ItemType; ProductContent::Items casts it back.
  int32_t Id = 0;
  base::OptionalText Payload{};
};

struct StoreItemAmount {
  static void Describe(base::Describing<StoreItemAmount>& type);

  StoreItem Item{};
  int32_t Amount = 0;
};

// What is being bought. It travels with the purchase, so that a later run of the game can still deliver it.
struct ProductContent {
  static void Describe(base::Describing<ProductContent>& type);
  std::vector<rules::InventoryItem> Items() const;

  base::OptionalText ProductId{};
  base::OptionalText Version{};
  base::OptionalText ResolveIdHash{};
  base::OptionalText StoreSKU{};
  std::vector<StoreItemAmount> ItemAmounts{};
};

struct PurchaseResponse {
  using Content = std::optional<economy::ProductContent>;

  static PurchaseResponse Success(Content content, std::string transactionId);
  static PurchaseResponse Failure(StoreStatusCode status, Content content);
  // Empty both when there is no content and when the content has no product id.
  base::OptionalText ProductId() const { return ProductContent ? ProductContent->ProductId : std::nullopt; }

  // Value-initialized to 0, which is StoreStatusCodeSuccess, so a default-constructed response
  // passes IsSuccess. Build responses through Success or Failure.
  StoreStatusCode Status{};
  Content ProductContent{};
  base::OptionalText TransactionId{};
};

}  // namespace economy
