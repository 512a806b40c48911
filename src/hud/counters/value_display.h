#pragma once

#include "engine/animation/tween.h"
#include "engine/core/component.h"
#include "rules/economy/inventory_item.h"

namespace engine {
class Image;
class Label;
class Sprite;
}  // namespace engine
namespace ui {
class CoreUINotificationController;
}

namespace hud {

// Counts what a level has paid of one thing. It is handed amounts that include the level's multiplier, and shows them
// without it. Template: hud/value_display.
class CoreUIValueDisplay final : public engine::Component {
 public:
  static void Describe(base::Describing<CoreUIValueDisplay>& type);

  void SetMultiplier(int32_t value);
  void SetIcon(engine::Ref<engine::Sprite> sprite);
  // At once, with a notification of the change unless that comes to 0.
  void SetValue(const rules::InventoryItem& change, int64_t value);
  void SetValueWithCounter(int64_t endValue, float seconds = 1);
  void ShowNotification(const rules::InventoryItem& change);
  void StopActiveAnimationIfAny() { activeAnimation.Kill(); }

  int64_t DisplayedAmount() const { return displayedAmount; }
  engine::Vec3 DestinationWorldPosition() const;
  engine::Ref<engine::SceneObject> Vfx() const { return vfx; }

 private:
  void UpdateDisplayedAmount(int64_t amount);

  engine::Ref<engine::Label> counter;
  engine::Ref<ui::CoreUINotificationController> notification;
  engine::Ref<engine::Image> icon;
  engine::Ref<engine::SceneObject> vfx;
  engine::Ref<engine::SceneObject> stake;
  engine::Ref<engine::Label> multiplier;
  engine::Tween activeAnimation;
  int64_t displayedAmount = 0;
  int32_t multiplierValue = 1;
};

}  // namespace hud
