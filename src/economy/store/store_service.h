#pragma once

#include <optional>
#include <vector>

#include "contracts/economy/product.h"
#include "contracts/economy/purchase.h"
#include "contracts/economy/store_status.h"
#include "framework/async/async.h"
#include "framework/context/game_service.h"

namespace economy {

ENUM(StoreProductType, Consumable = 0, OutOfApp = 1);

// What the store says about one of its SKUs.
struct StoreProduct {
  static void Describe(base::Describing<StoreProduct>& type);
  std::string ToString() const;

  StoreSku storeSku{};
  StoreProductType type{};
  std::string title{};
  // In the player's currency and language; shown as it is.
  std::string price{};
  int64_t priceInCents = 0;
  std::string currency{};
};

struct PlatformStorePrice {
  std::string Currency;
  int32_t Cents = 0;
};

class IStoreService : public IStoreStatus, public virtual framework::IGameService {
 public:
  virtual std::optional<StoreProduct> GetProduct(const StoreSku& sku) = 0;
  virtual bool AreStoreProductsAvailable(const std::vector<StoreSku>& skus) const = 0;

  // Fails if it is refused before the store is asked. Otherwise it succeeds, once, with whatever outcome.
  virtual framework::IAsync<PurchaseResponse> Purchase(const StoreSku& sku, const ProductContent& content) = 0;
  virtual bool IsPurchaseForProductInProgress(const StoreSku& sku) const = 0;
  // Each paid one comes back as a RestorePurchaseEvent.
  virtual void ResumeInterruptedPurchases() = 0;
  virtual void TrackPurchaseClientTimeout() = 0;
};

}  // namespace economy
