#pragma once

#include "contracts/economy/purchase.h"

namespace economy {

struct StartedPurchaseEvent {
  std::string ProductId;
};

struct EndedPurchaseEvent {
  // Absent when the purchase was refused before the store was asked.
  std::optional<economy::PurchaseResponse> PurchaseResponse;
};

// A purchase has been paid and committed for which nobody in this run of the game was waiting.
struct RestorePurchaseEvent {
  economy::PurchaseResponse PurchaseResponse;
};

// Whoever publishes this has the items granted. It comes once for a transaction, and what its listeners save counts in
// one step with the items.
struct AddPurchasedProductsEvent {
  std::vector<rules::InventoryItem> Items{};
  base::OptionalText ProductId{};
  base::OptionalText BundleId{};
  base::OptionalText TransactionId{};
  std::optional<economy::ProductContent> ProductContent{};
};

struct ShopErrorEvent {
  StoreStatusCode Status{};
};

struct StartedLoadingEvent {};

struct EndedLoadingEvent {
  StoreStatusCode State{};
};

struct ShopLoadedEvent {};
struct ShopFreeItemClaimedEvent {};
struct UpdateShopNotificationEvent {};
struct CloseShopPopupEvent {};

}  // namespace economy
