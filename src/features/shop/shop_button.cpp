#include "contracts/economy/shop_events.h"
#include "engine/core/registry.h"
#include "features/shop/screen/shop_popup.h"
#include "features/shop/shop_tracking.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "ui/localization/localization.h"

namespace shop {

// On the home screen from the shop's level on, with news while the wheel can be spun.
class ShopButtonController final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<ShopButtonController>& type) { type.From<HomeButton>(); }

 private:
  void OnPlaced() override {
    Own(Services::EventBus().Listen<economy::UpdateShopNotificationEvent>([this] { Refresh(); }));
  }

  std::optional<Look> CurrentLook() const override {
    if (!Services::Shop().ShopUnlocked()) return std::nullopt;
    return Look{.words = ui::Localization::Get("Meta.Shop.Button"), .hasNews = Services::Shop().CanGetFreeItem()};
  }

  void OnPressed() override { ShopPopup::CheckShopAvailabilityAndOpenPopup({&Place()}, true); }

  base::OptionalText TrackingDetails() const override {
    base::JsonObjectBuilder details = LevelDetails();
    details.Add("button", "main_shop").Add("notification", TrueOrFalse(Services::Shop().CanGetFreeItem()));
    return details.ToString();
  }
};
COMPONENT(ShopButtonController);

const kit::HomeWidget shopButton(kit::HomePlace::Shop, "shop/home_button");

}  // namespace shop
