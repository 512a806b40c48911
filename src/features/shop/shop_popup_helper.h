#pragma once
// What every screen that sells needs. Such a screen shows `shop/legal_disclaimer`, and its price button calls `Buy`.
// The waiting, time-out and error popups come and go by themselves, for any purchase.

#include <string>

#include "contracts/economy/purchase.h"
#include "engine/core/transform.h"
#include "ui/tooltips/tooltip.h"

namespace economy {
struct Product;
}

namespace shop {

// Where the tooltip points that says "offline".
struct TooltipAnchor {
  engine::Ref<engine::Transform> target{};
  bool isWorldSpace = false;
  ui::ToolTipOrientation orientation = ui::ToolTipOrientation::Vertical;
};

struct ShopPopupHelper {
  // Leads to the store's sheet. Offline it only shows the tooltip, and answers false.
  static bool Buy(const std::string& productId, const TooltipAnchor& anchor);
  // The store's, or "Buy" while it has named none.
  static std::string PriceText(const economy::Product* product);

  // Before a popup that sells is opened. Offline it shows the tooltip.
  static economy::ShopUpdateProductsResult CheckShopAvailability(const TooltipAnchor& anchor);
  static bool CheckInternetAndServiceAvailability(const TooltipAnchor& anchor);
  // Whether it was shown.
  static bool ShowNoInternetTooltipIfNoInternetOrProductsNotUpdated(const TooltipAnchor& anchor);
};

}  // namespace shop
