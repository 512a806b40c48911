#pragma once

// What the counters of a header lead to, and where crowns fly.

#include "base/routine.h"
#include "engine/core/transform.h"
#include "ui/controls/ui_control.h"
#include "ui/header/collection_points.h"

namespace ui {

// A service of the shop's screens. Without one, the coin counter has no button.
class IShopEntrance : public virtual base::Object {
 public:
  // Opens the shop if it can be reached, and says at the anchor if it can't.
  virtual base::Routine CheckAvailabilityAndOpen(engine::Ref<engine::Transform> tooltipAnchor, bool showFreeGift) = 0;
};

// A service of the area's tasks.
class ITasksEntrance : public virtual base::Object {
 public:
  virtual void OpenTasksPopup() = 0;
};

// Fields: shopButton, shopButtonEntiva (what shows that there is a shop).
class CoinCounterButtonController final : public UiControl {
 public:
  static void Describe(base::Describing<CoinCounterButtonController>& type);

  void HideShopButton();
  void OpenShop();

 private:
  void OnCreated() override;

  engine::Ref<engine::Button> shopButton;
  engine::Ref<engine::SceneObject> shopButtonEntiva;
};

// Field: button.
class EnergyCounterButtonController final : public UiControl {
 public:
  static void Describe(base::Describing<EnergyCounterButtonController>& type);

 private:
  void OnCreated() override;

  engine::Ref<engine::Button> button;
};

// Field: vfx.
class EndOfContentCrownsTarget final : public engine::Component, public ICollectionTarget {
 public:
  static void Describe(base::Describing<EndOfContentCrownsTarget>& type);

  engine::Vec3 CollectionPosition() const override { return Place().Position(); }
  engine::Ref<engine::UiTransform> UiRect() const override;
  engine::Ref<engine::SceneObject> VFX() const override { return vfx; }

 private:
  engine::Ref<engine::SceneObject> vfx;
};

}  // namespace ui
