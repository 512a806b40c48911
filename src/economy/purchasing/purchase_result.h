#pragma once

#include <optional>
#include <string>
#include <vector>

#include "native/commerce/economy.h"

namespace economy {

ENUM(Results, Succeeded = 0, Failed = 1, Pending = 2);

struct PurchaseSuccessPayload {
  std::vector<native::CatalogContent> ContentToDeliver;
  std::vector<native::CatalogContent> ServerDeliveredContent;
};

// Of the last three, the one that belongs to the result is there.
struct PurchaseResult {
  Results Result{};
  std::string CorvelTransactionId{};
  int32_t TransactionType = 0;
  std::string ProductId{};
  std::string ResolvedIdHash{};
  std::optional<PurchaseSuccessPayload> Success{};
  std::optional<native::EconomyPurchaseError> Error{};
  std::optional<native::EconomyPurchasePendingReason> PendingReason{};
};

}  // namespace economy
