#pragma once

#include <map>

#include "economy/store/store_service.h"
#include "economy/store/store_tracker.h"
#include "native/commerce/store.h"

namespace sdk {
struct IStore;
}

namespace economy {

ENUM(PurchaseRequestType, Standard = 0, RestoredRequest = 1, PreRegistrationProduct = 2);

// What has no counterpart is logged, and is an error.
StoreStatusCode ToStoreStatusCode(native::StoreBaseStatusCode status);
StoreStatusCode ToStoreStatusCode(native::Result result);

// The road of a purchase: ask the store, hear its answer, commit that, and only then tell the outcome. The store keeps
// a purchase until it is committed, and the grant journal from its payment until it is granted, so its items are given
// in this run or a later one. The store may answer inside any call.
class StorePurchases {
 public:
  StorePurchases(sdk::IStore& store, StoreTracker& tracker, framework::IEventBus& bus);

  framework::IAsync<PurchaseResponse> Begin(const StoreSku& sku, const ProductContent& content);
  bool IsInProgress(const StoreSku& sku) const;
  void ResumeInterrupted();

 private:
  struct Request {
    StoreSku sku;
    PurchaseRequestType type;
    PurchaseResponse::Content content;
    std::string payload;
    framework::Async<PurchaseResponse> promise{};
  };

  struct Commit {
    Request request;
    native::StoreBaseStatusCode purchaseStatus;
  };

  void FailWaitingRequest(const StoreSku& sku, StoreStatusCode status);
  void OnPurchased(const native::StoreBaseStatus& status, const native::StoreBasePurchase& purchase);
  Request TakeRequestFor(const native::StoreBasePurchase& purchase);
  void TrackAnswer(const Request& request, const native::StoreBaseStatus& status,
                   const native::StoreBasePurchase& purchase);
  void BeginCommit(const Commit& commit, const std::string& transactionId);
  void FailCommit(const std::string& transactionId, StoreStatusCode status);
  void OnCommitted(const native::StoreBaseStatus& status, const std::string& transactionId);
  void Conclude(const Commit& commit, const std::string& transactionId);
  void OnGetPurchases(const native::StoreGetPurchasesResult& result);
  void RestoreCommittedPurchases(const std::vector<native::StoreBasePurchase>& stillOpen);
  static void Complete(const Request& request, PurchaseResponse response);

  sdk::IStore& store;
  StoreTracker& tracker;
  framework::IEventBus& bus;
  std::map<StoreSku, Request> waitingForStore;
  std::map<std::string, Commit> commits;
  bool isGetPurchasesInProgress = false;
  base::Subscription observing;
  // The store's answers may come after this has gone.
  std::shared_ptr<bool> life = std::make_shared<bool>();
};

}  // namespace economy
