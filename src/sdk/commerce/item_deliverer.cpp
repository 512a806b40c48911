/*
 * Connects the game with deliveries from the server. The library asks its questions through two
 * listeners, each time with a deliverer id, and the game answers with the matching response method
 * under that id. Notifications are announced to observers and can also be read with
 * GetNotifications until they are deleted. Listen sets up the listeners and observers alike, and
 * the Subscription that it returns ends them.
 */
#include "sdk/commerce/item_deliverer.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

class ItemDeliverer final : public Wrapper<IItemDeliverer, ItemDelivererApi> {
 public:
  using Wrapper::Wrapper;

  void SyncClientDeliveries() override { Call(Api::sync_client_deliveries); }
  void SyncServerDeliveries() override { Call(Api::sync_server_deliveries); }

  base::Subscription SetConfigProviderListener(IsClientReceiver listener, IThreadDispatcher* dispatcher) override {
    return Listen(Api::set_config_provider_listener, dispatcher,
                  Route<3>("SetConfigProviderListenerIsClientReceiverPackagePtr", listener));
  }

  // Answers a question from the callback of SetConfigProviderListener. The delivererId must be the
  // one that came with the question, as it links the two.
  void IsClientReceiverPackageResponse(const std::string& delivererId,
                                       const ItemDelivererIsClientReceiverPackageResponse& response) override {
    Call(Api::is_client_receiver_package_response, delivererId, response);
  }

  base::Subscription SetReceiverListener(ChangeBalance listener, IThreadDispatcher* dispatcher) override {
    return Listen(Api::set_receiver_listener, dispatcher, Route<2>("SetReceiverListenerChangeBalancePtr", listener));
  }

  void ChangeBalanceResponse(const std::string& delivererId, const ItemDelivererReceiverResponse& response) override {
    Call(Api::change_balance_response, delivererId, response);
  }

  // Both routes share one handler, so ending the Subscription silences both.
  base::Subscription AddNotificationObservers(Notify notify, SyncFailed syncFailed,
                                              IThreadDispatcher* dispatcher) override {
    return Listen(Api::add_notification_observers, dispatcher, Route<0>("AddNotificationObserversNotifyPtr", notify),
                  Route<1>("AddNotificationObserversNotifySyncFailedPtr", syncFailed));
  }

  ItemDelivererNotificationList GetNotifications() override {
    return Take(Api::get_notifications, Api::free_notification_list);
  }

  void DeleteNotifications(const ItemDelivererIdTypePackage& ids) override { Call(Api::delete_notifications, ids); }

 private:
  // The library cannot be told to stop; once the handler is gone, its calls reach nobody.
  template <class Slot, class... Routes>
  base::Subscription Listen(Slot slot, IThreadDispatcher* dispatcher, const Routes&... routes) {
    NativeAllocationsHandler handler;
    // Request rather than RequestOnce, as a listener may be called more than once.
    Request(slot, handler, dispatcher, routes...);
    // The lambda holds its own copy of the handler, because the local one ends with this call.
    return base::Subscription([handler]() mutable { handler.Dispose(); });
  }
};

}  // namespace

std::unique_ptr<IItemDeliverer> MakeItemDeliverer(const Needs& needs) {
  return std::make_unique<ItemDeliverer>(needs);
}

}  // namespace sdk
