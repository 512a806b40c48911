#include "contracts/economy/shop_events.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/widgets/button.h"
#include "features/shop/screen/shop_popup.h"
#include "features/shop/shop_tracking.h"
#include "kit/home/home_widget.h"

namespace shop {

// On the home screen from the shop's level on, with a dot while the wheel can be spun.
class ShopButtonController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<ShopButtonController>& type) { type.FIELD(shopButton).FIELD(notificationIcon); }

 private:
  void OnCreated() override {
    shopButton->Owner().SetActive(Services::Shop().ShopUnlocked());
    OnClick(shopButton, [this] { OnButtonClicked(); });
    Own(Services::EventBus().Listen<economy::UpdateShopNotificationEvent>([this] { ShowNotification(); }));
    ShowNotification();
  }

  void OnUpdate(float /*seconds*/) override {
    const auto second = static_cast<int32_t>(engine::Time::Now());
    if (std::exchange(timeLastUpdate, second) != second) ShowNotification();
  }

  void ShowNotification() const { notificationIcon->SetActive(Services::Shop().CanGetFreeItem()); }

  void OnButtonClicked() const {
    ShopPopup::CheckShopAvailabilityAndOpenPopup({&shopButton->Place()}, true);
    base::JsonObjectBuilder details = LevelDetails();
    details.Add("button", "main_shop").Add("notification", TrueOrFalse(Services::Shop().CanGetFreeItem()));
    telemetry::TrackGuiInteraction(Services::Tracking(), telemetry::GuiPlace::MetaScreen,
                                   telemetry::GuiElement::ShopButton, details.ToString());
  }

  engine::Ref<engine::Button> shopButton;
  engine::Ref<engine::SceneObject> notificationIcon;
  int32_t timeLastUpdate = 0;
};
COMPONENT(ShopButtonController);

const kit::HomeWidget shopButtonAtHome(kit::HomePlace::Shop, "shop/home_button");

}  // namespace shop
