/*
 * Stands in for the shop where code merely asks whether it is unlocked and what it lists. Those
 * questions and initialization get plain answers, while the calls that would need a product or a
 * store throw.
 */
#pragma once

#include "contracts/economy/shop_service.h"

namespace economy {

// A shop that is open or not, and has nothing to sell.
class MockShopService final : public IShopService {
 public:
  // Returns the interface, so the mock can be set and passed on in one expression.
  IShopService& AsUnlocked(bool isUnlocked) {
    unlocked = isUnlocked;
    return *this;
  }

  bool ShopUnlocked() const override { return unlocked; }
  // A pointer to an empty list rather than null, valid as long as the mock lives.
  const std::vector<Product>* GetProducts(CatalogGroupId) const override { return &nothing; }
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }

  bool IsShopAvailable() const override { Refuse(); }
  std::string GetProductPrice(const Product*, const std::string&) const override { Refuse(); }
  std::string GetProductCurrency(const Product*, const std::string&) const override { Refuse(); }
  int64_t GetProductPriceCents(const Product*) const override { Refuse(); }
  framework::IAsync<PurchaseResponse> Purchase(const ProductId&) override { Refuse(); }
  bool Purchase(const Product*, const std::vector<rules::InventoryItem>&, BeforeOnPurchased) override { Refuse(); }
  bool AreStoreProductsAvailable(const std::vector<StoreSku>&) const override { Refuse(); }
  bool IsPurchaseForProductInProgress(const StoreSku&) const override { Refuse(); }
  bool IsFreeItemUnlocked() const override { Refuse(); }
  bool CanGetFreeItem() const override { Refuse(); }
  base::TimeSpan GetFreeItemRemainingCoolDownTime() const override { Refuse(); }

 private:
  // As this never returns, the methods above need no return value.
  [[noreturn]] static void Refuse() { throw base::NotImplementedError("The mock shop sells nothing."); }

  std::vector<Product> nothing;
  bool unlocked = false;
};

}  // namespace economy
