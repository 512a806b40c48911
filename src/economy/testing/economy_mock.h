/*
 * An economy module that a test steers from outside. The test adds products and resumable orders,
 * picks the default outcome and the delay, and then lets outcomes arrive or raises them itself.
 * Products have to be there before SetupProducts is called, and resumable orders before the fetch
 * is answered. After Dispose, calls that work on orders, setups or prices throw.
 */
#pragma once

#include <map>

#include "base/ordered_map.h"
#include "base/task.h"
#include "sdk/commerce/economy.h"

namespace economy {

// The SDK's economy module in memory. Outcomes come by themselves after a delay, or by hand.
class EconomyMock final : public sdk::IEconomy {
 public:
  // With Manual no signal comes by itself, and the order waits for a Raise call or a commit.
  enum class AutoOutcome { Success, Failure, Pending, Manual };
  using Contents = std::vector<native::CatalogContent>;
  using Product = native::CatalogResolvedProduct;

  ~EconomyMock() override { Dispose(); }

  // The id is what setup selectors match by SKU and prices by product id. Adding the same id again
  // replaces the product.
  void AddProduct(const native::EconomySetupProductsProduct& product) { products[product.Id] = product; }
  std::string AddResumablePurchase(const Product& product, uint32_t amount, const native::Text& purchaseId = {});
  // These do nothing for a purchase that is not active.
  void RaisePurchaseSucceeded(const std::string& purchaseId, const std::optional<Contents>& contents = {},
                              const Contents& serverContents = {});
  void RaisePurchaseFailed(const std::string& purchaseId, native::EconomyPurchaseErrorCode code);
  void RaisePurchasePending(const std::string& purchaseId, native::EconomyPurchasePendingReason reason);

  native::Text Purchase(const Product& product, uint32_t amount, const Metadata& metadata) override;
  native::Text NonNativePurchase(const Product& product, const Metadata& metadata) {
    return Purchase(product, 1, metadata);
  }
  native::EconomyCommitErrorCode CommitPurchase(const std::string& purchaseId) override;
  void SetupProducts(const std::vector<native::CatalogExternalPrice>& selectors,
                     sdk::EconomySetupProductsCallback callback) override;
  // Answers only after some setup has.
  void FetchPurchasesAndResume(sdk::EconomyResumePurchasesResultCallback callback) override;
  std::optional<native::EconomyPrice> GetLocalizedPrice(const Product& product, int32_t amount) override;

  bool IsNativeInstanceAvailable() const override { return true; }
  // Merely not null; there is no object behind it to dereference.
  native::Pointer NativeInstancePtr() const override { return reinterpret_cast<native::Pointer>(1234); }
  void Dispose() override { disposal.Cancel(); }

  // Purchase reads this when called, Resume when it answers.
  AutoOutcome DefaultOutcome = AutoOutcome::Success;
  // Read when a delay begins, so a change leaves running delays as they are.
  float ResultDelaySeconds = 5;
  native::EconomyPurchaseErrorCode DefaultFailureCode =
      native::EconomyPurchaseErrorCode::YSTRA_ECONOMY_PURCHASE_ERROR_CODE_INTERNAL_ERROR;
  native::EconomyPurchasePendingReason DefaultPendingReason{};

 private:
  // The contents are already multiplied by the amount bought.
  struct Order {
    native::EconomyActivePurchase purchase;
    Contents contents;
  };

  Order NewOrder(const std::string& prefix, const Product& product, uint32_t amount);
  base::Task<> Later(std::function<void()> action, base::Task<> after = {}) const;
  void Raise(AutoOutcome outcome, const std::string& purchaseId);
  void Resume(const sdk::EconomyResumePurchasesResultCallback& callback);
  void ThrowIfDisposed() const;

  std::map<native::Text, native::EconomySetupProductsProduct> products;
  std::map<std::string, Order> active;
  base::OrderedMap<std::string, Order> resumable;
  // Completed by the first setup that answers and never replaced, so later fetches wait for the
  // delay alone.
  base::TaskSource<> firstSetup;
  // Cancelled, it stops the delayed actions and also serves as the disposed flag.
  base::CancelSource disposal;
  int32_t orderCount = 0;
};

}  // namespace economy
