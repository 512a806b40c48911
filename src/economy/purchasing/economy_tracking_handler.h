/*
 * Gives the economy manager one method for each step it reports, so that the manager holds no log
 * texts or event names. Every report is logged, and all but the failed attempts at setup and at
 * fetching purchases are tracked as well. The reports are const, and just the running number
 * changes between them.
 */
#pragma once

#include <exception>

#include "economy/manager_reporter.h"
#include "economy/purchasing/purchase_result.h"
#include "native/commerce/catalog.h"

namespace economy {

// Logs the steps of the economy manager, and tracks them as numbered "YSTRAStoreEvent"s of one store session.
class EconomyTrackingHandler : private ManagerReporter {
 public:
  EconomyTrackingHandler(sdk::ITracking* tracking, sdk::IDeviceInfo* deviceInfo);

  void OnExternalPricesUnavailable(native::CatalogGetExternalPricesStatus status) const;
  void OnInitStoreCalledTwice() const;
  void OnSetupProductsInit(size_t count) const;
  void OnSetupProductsFailed(native::EconomySetupProductsResultCode code, int32_t attempt) const;
  void OnSetupProductsIncomplete(size_t requested, size_t received, int32_t attempt) const;
  void OnSetupProductsSucceed(int32_t attempt) const;
  void OnCacheReadFailed(const std::string& path, const std::exception_ptr& error) const;
  void OnCacheWriteFailed(const std::string& path, const std::exception_ptr& error) const;
  void OnFetchPurchasesAndResumeFailed(native::EconomyResumePurchasesResultCode code) const;
  void OnUnknownStoreProductRequested(const std::string& productId) const;
  void OnPurchaseStarted(const std::string& purchaseId, const std::string& productId, uint32_t amount) const;
  void OnPurchaseStartFailed(const std::string& productId, uint32_t amount) const;
  void OnCommitFailed(const std::string& purchaseId, native::EconomyCommitErrorCode code) const;
  void OnCommitOnNonTerminalPurchase(const std::string& purchaseId) const;
  void OnUnknownPurchaseEvent(const std::string& purchaseId, Results kind) const;
  void OnPurchaseResult(const std::string& purchaseId, const PurchaseResult& result) const;
  void OnUncommittedPurchaseOnDispose(const std::string& purchaseId, const std::optional<PurchaseResult>& result,
                                      bool resumed) const;

 private:
  // Hides the Track of the base class, so the reports do not skip the prefix by accident.
  void Track(const std::string& triggerName, Payload payload) const;

  std::string countryCode;
  // Set once in the constructor, and carried on by a moved or copied handler.
  std::string storeSessionId;
  // Mutable because the reports are const. A copy would count on by itself and repeat numbers
  // within the session, so one handler is to be shared.
  mutable int32_t trackingSequence = 0;
};

}  // namespace economy
