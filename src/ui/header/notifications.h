#pragma once

#include <optional>
#include <vector>

#include "base/signal.h"
#include "engine/core/component.h"
#include "rules/economy/inventory_item.h"
#include "ui/bursts/reward_presentation_settings.h"

namespace engine {
class CanvasGroup;
class Image;
class Label;
class Sprite;
class UiTransform;
}  // namespace engine

namespace ui {

// A floating "+120" beside the picture of its item. Template: `kit/notification`.
class CoreUIAnimatedTextNotificationView : public engine::Component {
 public:
  static void Describe(base::Describing<CoreUIAnimatedTextNotificationView>& type);

  base::Signal<engine::Ref<CoreUIAnimatedTextNotificationView>> Completed;

  // Off a canvas, or for an item without a picture, it hides again at once and doesn't complete.
  void Show(const rules::InventoryItem& item, const AnimatedTextNotificationSettings& settings);

 private:
  void OnDisabled() override { KillTweens(); }
  void Animate(const AnimatedTextNotificationSettings& settings);
  void KillTweens();
  engine::Ref<engine::Sprite> SpriteOf(economy::RewardType type);

  engine::Ref<engine::UiTransform> rootUiRect;
  engine::Ref<engine::Label> label;
  engine::OptionalRef<engine::Label> title;
  engine::Ref<engine::CanvasGroup> group;
  engine::Ref<engine::UiTransform> movingUiRect;
  engine::Ref<engine::Image> rewardImage;
  std::optional<engine::Vec2> originalSizeDelta;
  base::OrderedMap<economy::RewardType, engine::Ref<engine::Sprite>> rewardSpritesByType;
};

// Stacks notifications, the newest first, and uses them again. Template: `kit/notifications`.
class CoreUINotificationController : public engine::Component {
 public:
  static void Describe(base::Describing<CoreUINotificationController>& type);

  void Show(const rules::InventoryItem& item, const AnimatedTextNotificationSettings& settings);
  int ActiveNotificationCount() const;

 private:
  void OnLateUpdate(float seconds) override;
  void OnDisabled() override;
  engine::Ref<CoreUIAnimatedTextNotificationView> TakeIdle();

  engine::Ref<engine::UiTransform> container;
  engine::Ref<CoreUIAnimatedTextNotificationView> templet;
  // Those that are switched off are free.
  std::vector<engine::Ref<CoreUIAnimatedTextNotificationView>> pool;
};

}  // namespace ui
