/*
 * Checks network and shop before openPopup is called, so a flow that can't sell ends as cancelled
 * without a popup; otherwise it lasts as long as the popup's task.
 */
#include "features/offers/offer_display_flow.h"

#include "contracts/economy/shop_service.h"
#include "sdk/host/device_info_service.h"

namespace offers {

void CancelUnlessThePlayerCouldBuy() {
  if (!Services::DeviceInfoService().GetHasInternetAccess()) throw base::CancelledError("Network is NOT Reachable!");
  if (!Services::Shop().IsShopAvailable()) throw base::CancelledError("Shop is NOT Available!");
}

base::Task<> GenericOfferDisplayFlow::Execute(base::CancelToken token) {
  CancelUnlessThePlayerCouldBuy();
  co_await openPopup().WithCancellation(token);
}

}  // namespace offers
