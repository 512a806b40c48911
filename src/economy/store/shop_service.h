/*
 * Declares the shop service and the data it saves about the free gift. The service keeps
 * references to the catalog, the store, the clock and the event bus, which must outlive it.
 * Initialize fills the product tables that the lookups read, and Dispose disposes of the listeners
 * and background routines gathered in disposables. Prices and the progress of purchases are asked
 * of the store at each call rather than kept here.
 */
#pragma once

#include <map>

#include "contracts/economy/catalog_service.h"
#include "contracts/economy/shop_events.h"
#include "contracts/economy/shop_service.h"
#include "economy/store/store_service.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"

namespace economy {

struct ShopUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<ShopUserData>& type);

  // Local time.
  base::DateTime lastClaimedFreeGiftTime;
  // Passed to BringBack along with the claim time, except after a journey. A new claim leaves it
  // as it is.
  base::DateTime claimedOnAWrongDate;
  // By how much local time was ahead of UTC then.
  int64_t zoneTicks = 0;
};

// Also asks for the purchases that an earlier run left unfinished, once the player is idle on the home screen.
class ShopService final : public IShopService, public virtual base::IDisposable {
 public:
  ShopService(ICatalogService& catalog, IStoreService& store, const base::ITimeProvider& time,
              framework::Persisted<ShopUserData> saved, framework::IEventBus& bus, std::function<bool()> isIdleAtHome)
      : catalog(catalog), store(store), time(time), saved(saved), bus(bus), isIdleAtHome(std::move(isIdleAtHome)) {}

  bool ShopUnlocked() const override;
  // An empty list means that no paid product is loaded, and it must not pass for a fully available
  // one.
  bool IsShopAvailable() const override { return !allStoreSkus.empty() && AreStoreProductsAvailable(allStoreSkus); }
  const std::vector<Product>* GetProducts(CatalogGroupId group) const override;

  std::string GetProductPrice(const Product* product, const std::string& fallback) const override;
  std::string GetProductCurrency(const Product* product, const std::string& fallback) const override;
  int64_t GetProductPriceCents(const Product* product) const override;

  framework::IAsync<PurchaseResponse> Purchase(const ProductId& productId) override;
  bool Purchase(const Product* product, const std::vector<rules::InventoryItem>& contents,
                BeforeOnPurchased beforeOnPurchased = {}) override;
  bool AreStoreProductsAvailable(const std::vector<StoreSku>& skus) const override {
    return store.AreStoreProductsAvailable(skus);
  }
  bool IsPurchaseForProductInProgress(const StoreSku& sku) const override {
    return store.IsPurchaseForProductInProgress(sku);
  }

  bool IsFreeItemUnlocked() const override;
  // The comparison is strict: with exactly zero time left the gift is still locked.
  bool CanGetFreeItem() const override {
    return IsFreeItemUnlocked() && GetFreeItemRemainingCoolDownTime() < base::TimeSpan::Zero();
  }
  base::TimeSpan GetFreeItemRemainingCoolDownTime() const override;

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override { disposables.Dispose(); }

 private:
  void LoadProducts();
  base::Routine ResumePurchasesWhenIdle();
  std::optional<StoreProduct> StoreProductOf(const Product* product) const;
  framework::IAsync<PurchaseResponse> Buy(const Product& product, const ProductContent& content);
  // Answers whether it was a success.
  bool AnnounceEnd(const std::optional<PurchaseResponse>& response);
  base::Routine HandOnAfter(BeforeOnPurchased beforeOnPurchased, PurchaseResponse response);
  void AddPurchasedProducts(const PurchaseResponse& response);
  void OnRestorePurchase(const RestorePurchaseEvent& event);
  void OnFreeItemClaimed(const ShopFreeItemClaimedEvent&);
  // Gives a mutable reference from a const method, so that reading the cool-down can correct the
  // data. Whoever changes it must call saved.Save() afterwards.
  ShopUserData& Data() const;

  ICatalogService& catalog;
  IStoreService& store;
  const base::ITimeProvider& time;
  framework::Persisted<ShopUserData> saved;
  framework::IEventBus& bus;
  std::function<bool()> isIdleAtHome;
  // GetProducts hands out pointers to these vectors, and LoadProducts overwrites them, so pointers
  // to single products should not be kept across a reload.
  std::map<CatalogGroupId, std::vector<Product>> productGroups;
  std::map<ProductId, Product> products;
  // SKUs of the paid products, without duplicates, in the order of loading.
  std::vector<StoreSku> allStoreSkus;
  framework::CompositeDisposable disposables;
  bool isInitialized = false;
};

}  // namespace economy
