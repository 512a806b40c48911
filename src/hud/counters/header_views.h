#pragma once

// What the counters of a header do when they are tapped, and the level's own header.

#include "contracts/session/level_views.h"
#include "ui/controls/ui_control.h"
#include "ui/header/collection_points.h"
#include "ui/header/header_controller.h"

namespace hud {

class CoreHeaderController final : public ui::HeaderController {};
class CoreCollectionPointController final : public ui::CollectionPointController {};

// The way into the shop, once that is unlocked. Fields: shopButton, shopButtonEntiva (the plus).
class CoinCounterButtonController final : public ui::UiControl, public session::ILevelView {
 public:
  static void Describe(base::Describing<CoinCounterButtonController>& type);

  void HideShopButton();
  void OnLevelWon() override { HideShopButton(); }

 private:
  void OnCreated() override;
  void OpenShop();

  engine::Ref<engine::Button> shopButton;
  engine::Ref<engine::SceneObject> shopButtonEntiva;
};

// The way to the tasks of the area. Field: button.
class EnergyCounterButtonController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<EnergyCounterButtonController>& type);

 private:
  void OnCreated() override;
  void OnUpdate(float seconds) override;

  engine::Ref<engine::Button> button;
};

}  // namespace hud
