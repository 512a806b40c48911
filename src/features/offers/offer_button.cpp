/*
 * Lets a press on a home button through to its offer only if the shop check succeeds. Otherwise
 * the reason goes to the log and an error event is published.
 */
#include "features/offers/offer_button.h"

#include "contracts/economy/shop_events.h"
#include "engine/core/registry.h"
#include "features/shop/shop_popup_helper.h"
#include "features/shop/shop_tracking.h"
#include "framework/logging.h"

namespace offers {

DESCRIBE(OfferButton) {
  type.From<kit::HomeButton>().FIELD(trackingButtonName);
}

void OfferButton::OnPressed() {
  const auto result =
      shop::ShopPopupHelper::CheckShopAvailability({&Place(), true, ui::ToolTipOrientation::Horizontal});
  if (result == economy::ShopUpdateProductsResult::Success) return OpenPopup();
  framework::Log::Warning("[" + Name() + "] PopupTrigger: " + base::TextOf(result));
  // The event carries the same status for every failure; the exact result is found only in the
  // log.
  Services::EventBus().Publish(economy::ShopErrorEvent{economy::StoreStatusCode::StoreFailedToUpdateProducts});
}

base::OptionalText OfferButton::TrackingDetails() const {
  return shop::LevelDetails(economy::MainLevelOrdinal()).Add("button", trackingButtonName).ToString();
}

}  // namespace offers
