/*
 * Connects the counters of a header with the screens behind them, and gives crowns a place to fly
 * to. On creation the coin and energy controllers look up the services that they need and switch
 * their buttons off without them; a click looks its service up again.
 */
#include "ui/header/counter_buttons.h"

#include "contracts/economy/shop_service.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "telemetry/tracking_facts.h"

namespace ui {

DESCRIBE(CoinCounterButtonController) {
  type.FIELD(shopButton).FIELD(shopButtonEntiva);
}
COMPONENT(CoinCounterButtonController);

void CoinCounterButtonController::OnCreated() {
  OnClick(shopButton, [this] { OpenShop(); });
  const auto* shop = Services::TryGetService<economy::IShopService>();
  // Decided once, on creation. Nothing in this class shows the button again if the shop unlocks
  // later.
  if (!Services::TryGetService<IShopEntrance>() || !shop || !shop->ShopUnlocked()) HideShopButton();
}

void CoinCounterButtonController::HideShopButton() {
  shopButtonEntiva->SetActive(false);
  shopButton->SetEnabled(false);
}

void CoinCounterButtonController::OpenShop() {
  const auto* facts = Services::TryGetService<telemetry::ITrackingFacts>();
  // Without tracking facts this is false, and the shop is asked not to show the free gift.
  const bool isAtHome = facts && facts->IsInMetaScene();
  Start(Services::GetService<IShopEntrance>().CheckAvailabilityAndOpen(&shopButton->Place(), isAtHome));
}

DESCRIBE(EnergyCounterButtonController) {
  type.FIELD(button);
}
COMPONENT(EnergyCounterButtonController);

void EnergyCounterButtonController::OnCreated() {
  // The click handler uses the service without a check, so the button must be off where there is
  // none.
  button->SetEnabled(Services::TryGetService<ITasksEntrance>() != nullptr);
  OnClick(button, [] { Services::GetService<ITasksEntrance>().OpenTasksPopup(); });
}

DESCRIBE(EndOfContentCrownsTarget) {
  type.FIELD(vfx);
}
COMPONENT(EndOfContentCrownsTarget);

engine::Ref<engine::UiTransform> EndOfContentCrownsTarget::UiRect() const {
  return Get<engine::UiTransform>();
}

}  // namespace ui
