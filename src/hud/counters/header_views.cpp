#include "hud/counters/header_views.h"

#include "contracts/economy/shop_service.h"
#include "contracts/hud/destinations.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "scenes/scene_manager.h"
#include "ui/popups/popup_manager.h"

namespace hud {

using namespace engine;

COMPONENT(CoreHeaderController);
COMPONENT(CoreCollectionPointController);

DESCRIBE(CoinCounterButtonController) {
  type.FIELD(shopButton).FIELD(shopButtonEntiva);
}
COMPONENT(CoinCounterButtonController);

void CoinCounterButtonController::OnCreated() {
  OnClick(shopButton, [this] { OpenShop(); });
  if (!Services::TryGetService<IShopEntrance>() || !Services::Shop().ShopUnlocked()) HideShopButton();
}

void CoinCounterButtonController::HideShopButton() {
  shopButtonEntiva->SetActive(false);
  shopButton->SetEnabled(false);
}

void CoinCounterButtonController::OpenShop() {
  const bool showFreeGift = scenes::OSceneManager::IsInMeta();
  Start(Services::GetService<IShopEntrance>().OpenShopIfAvailable(&shopButton->Place(), showFreeGift));
}

DESCRIBE(EnergyCounterButtonController) {
  type.FIELD(button);
}
COMPONENT(EnergyCounterButtonController);

void EnergyCounterButtonController::OnCreated() {
  button->SetEnabled(Services::TryGetService<ITasksEntrance>() != nullptr);
  OnClick(button, [] { Services::GetService<ITasksEntrance>().OpenTasksPopup(); });
}

// The header stands above some popups, and the tasks would open behind them.
void EnergyCounterButtonController::OnUpdate(float) {
  button->Owner().SetActive(!ui::PopupManager::Instance().HasActivePopups());
}

}  // namespace hud
