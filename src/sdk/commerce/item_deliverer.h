#pragma once

#include "native/commerce/item_deliverer.h"
#include "sdk/ystra_module.h"

namespace sdk {

// Brings items that the server sends, such as compensations. It first asks the game two questions, which are answered
// under their deliverer id, from inside the callback or later. Then it keeps a notification until that is deleted.
struct IItemDeliverer : public virtual IYstraModule {
  using Notify = std::function<void(const ItemDelivererDeliveryInfoList&)>;
  using SyncFailed = std::function<void()>;
  using IsClientReceiver = std::function<void(const std::string& delivererId, const ItemDelivererItemIdPackage&)>;
  using ChangeBalance = std::function<void(const std::string& delivererId, const ItemDelivererItemPackage&,
                                           const ItemDelivererMetadata&)>;

  virtual void SyncClientDeliveries() = 0;
  virtual void SyncServerDeliveries() = 0;

  virtual base::Subscription SetConfigProviderListener(IsClientReceiver listener,
                                                       IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual void IsClientReceiverPackageResponse(const std::string& delivererId,
                                               const ItemDelivererIsClientReceiverPackageResponse& response) = 0;
  virtual base::Subscription SetReceiverListener(ChangeBalance listener, IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual void ChangeBalanceResponse(const std::string& delivererId, const ItemDelivererReceiverResponse& response) = 0;

  virtual base::Subscription AddNotificationObservers(Notify notify, SyncFailed syncFailed,
                                                      IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual ItemDelivererNotificationList GetNotifications() = 0;
  virtual void DeleteNotifications(const ItemDelivererIdTypePackage& ids) = 0;
};

std::unique_ptr<IItemDeliverer> MakeItemDeliverer(const Needs& needs);

}  // namespace sdk
