#include "features/shop/shop_popup_helper.h"

#include "contracts/economy/shop_service.h"
#include "framework/logging.h"
#include "ui/localization/localization.h"

namespace shop {

using economy::ShopUpdateProductsResult;

bool ShopPopupHelper::Buy(const std::string& productId, const TooltipAnchor& anchor) {
  if (ShowNoInternetTooltipIfNoInternetOrProductsNotUpdated(anchor)) return false;
  Services::Shop().Purchase(productId);
  return true;
}

std::string ShopPopupHelper::PriceText(const economy::Product* product) {
  return Services::Shop().GetProductPrice(product, ui::Localization::Get("Meta.PiggyBank.Purchase"));
}

ShopUpdateProductsResult ShopPopupHelper::CheckShopAvailability(const TooltipAnchor& anchor) {
  if (Services::Shop().IsShopAvailable()) return ShopUpdateProductsResult::Success;
  return CheckInternetAndServiceAvailability(anchor) ? ShopUpdateProductsResult::ErrorShopUpdate
                                                     : ShopUpdateProductsResult::ErrorNoInternet;
}

bool ShopPopupHelper::CheckInternetAndServiceAvailability(const TooltipAnchor& anchor) {
  if (!ShowNoInternetTooltipIfNoInternetOrProductsNotUpdated(anchor)) return true;
  framework::Log::Info("ShopPopup CheckInternetAndServiceAvailability: No internet access.");
  return false;
}

bool ShopPopupHelper::ShowNoInternetTooltipIfNoInternetOrProductsNotUpdated(const TooltipAnchor& anchor) {
  const ui::TooltipHelper::Parameters tooltip{anchor.target, anchor.isWorldSpace, "Meta.Shop.NoInternet.Title",
                                              "Meta.Shop.NoInternet.Message", anchor.orientation};
  return ui::TooltipHelper::ShowNoInternetTooltipIfNoInternet(tooltip) ||
         ui::TooltipHelper::ShowNoInternetIfProductsNotUpdatedInThisSession(tooltip);
}

}  // namespace shop
