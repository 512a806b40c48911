#pragma once

#include <functional>
#include <vector>

#include "base/time.h"
#include "contracts/economy/catalog_group_id.h"
#include "contracts/economy/product.h"
#include "contracts/economy/purchase.h"
#include "contracts/services.h"
#include "framework/async/async.h"
#include "framework/context/game_service.h"

namespace economy {

class IFreeItem : public virtual base::Object {
 public:
  virtual bool IsFreeItemUnlocked() const = 0;
  virtual bool CanGetFreeItem() const = 0;
  // Negative once the item can be had again.
  virtual base::TimeSpan GetFreeItemRemainingCoolDownTime() const = 0;
};

// Sells the catalog's products for money. What happens to a purchase is told on the bus: see shop_events.h.
class IShopService : public virtual framework::IGameService, public IFreeItem {
 public:
  using BeforeOnPurchased = std::function<base::Routine(PurchaseResponse)>;

  virtual bool ShopUnlocked() const = 0;
  virtual bool IsShopAvailable() const = 0;
  // Null for a group that the shop doesn't sell. The list lasts until the next ShopLoadedEvent.
  virtual const std::vector<Product>* GetProducts(CatalogGroupId group) const = 0;

  virtual std::string GetProductPrice(const Product* product, const std::string& fallback) const = 0;
  virtual std::string GetProductCurrency(const Product* product, const std::string& fallback) const = 0;
  virtual int64_t GetProductPriceCents(const Product* product) const = 0;

  // Fails if the purchase cannot start; every later outcome is a response.
  virtual framework::IAsync<PurchaseResponse> Purchase(const ProductId& productId) = 0;
  // Sells other contents than the catalog's. They are granted after the caller's routine has ended.
  virtual bool Purchase(const Product* product, const std::vector<rules::InventoryItem>& contents,
                        BeforeOnPurchased beforeOnPurchased = {}) = 0;

  virtual bool AreStoreProductsAvailable(const std::vector<StoreSku>& skus) const = 0;
  virtual bool IsPurchaseForProductInProgress(const StoreSku& sku) const = 0;
};

}  // namespace economy

SERVICE_GETTER(Shop, economy::IShopService)
