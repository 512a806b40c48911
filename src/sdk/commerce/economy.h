#pragma once

#include "base/handlers.h"
#include "native/commerce/economy.h"
#include "sdk/ystra_module.h"

namespace sdk {

using EconomySetupProductsCallback = std::function<void(const EconomySetupProductsResult&)>;
using EconomyResumePurchasesResultCallback =
    std::function<void(EconomyResumePurchasesResultCode, const std::vector<EconomyActivePurchase>&)>;

// Buys resolved products of the catalog. The game's own shop goes through IStore instead.
struct IEconomy : public virtual IYstraModule {
  using Metadata = std::optional<EconomyPurchaseTrackingMetadata>;

  base::Handlers<const EconomySuccessfulPurchaseResponse&> PurchaseSucceeded;
  base::Handlers<const EconomyFailedPurchaseResponse&> PurchaseFailed;
  base::Handlers<const EconomyPendingPurchaseResponse&> PurchasePending;

  // Answers the id under which one of the events tells the outcome; none if the purchase did not start.
  virtual Text Purchase(const CatalogResolvedProduct& product, uint32_t amount, const Metadata& metadata) = 0;
  virtual EconomyCommitErrorCode CommitPurchase(const std::string& purchaseId) = 0;
  virtual void SetupProducts(const std::vector<CatalogExternalPrice>& selectors,
                             EconomySetupProductsCallback callback) = 0;
  virtual void FetchPurchasesAndResume(EconomyResumePurchasesResultCallback callback) = 0;
  virtual std::optional<EconomyPrice> GetLocalizedPrice(const CatalogResolvedProduct& product, int32_t amount) = 0;
};

std::unique_ptr<IEconomy> MakeEconomy(const Needs& needs, const EconomyConfig& config,
                                      const EconomyNonNativePurchasesConfig& nonNativePurchasesConfig);

}  // namespace sdk
