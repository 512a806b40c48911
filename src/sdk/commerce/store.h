#pragma once

#include "base/handlers.h"
#include "native/commerce/store.h"
#include "sdk/ystra_module.h"

namespace sdk {

using StoreSetupProductsCallback = std::function<void(const StoreBaseStatus&, const std::vector<StoreBaseProduct>&)>;
using StoreCommitCallback = std::function<void(const StoreBaseStatus&, const std::string& transactionId)>;
using StoreGetPurchasesCallback = std::function<void(const std::optional<StoreGetPurchasesResponse>&)>;

// Purchases for money. A callback follows, once, only where the result is YSTRA_RESULT_OK.
struct IStore : public virtual IYstraModule {
  // The outcome of every purchase, also of one that an earlier run of the game began.
  base::Handlers<const StoreBaseStatus&, const StoreBasePurchase&> PurchaseObserved;

  virtual Result SetupProducts(const std::vector<StoreBaseProductSelector>& selectors,
                               StoreSetupProductsCallback callback) = 0;
  // The user data comes back unchanged with the purchase.
  virtual Result Purchase(const std::string& productId, const Text& funnelId, const Text& purchaseUserData) = 0;
  // The store keeps a purchase until it is committed.
  virtual Result Commit(const std::string& transactionId, StoreCommitCallback callback) = 0;
  // Lists the purchases that it keeps, and has each of them observed again.
  virtual Result GetPurchases(StoreGetPurchasesCallback callback) = 0;
};

std::unique_ptr<IYstraModule> MakeStoreBase(const Needs& needs);
std::unique_ptr<IStore> MakeStore(const Needs& needs, const StoreConfig& config,
                                  const StoreNonNativePurchasesConfig& nonNativePurchasesConfig);

}  // namespace sdk
