#pragma once

#include "engine/core/transform.h"
#include "engine_support/animation/animation_player.h"
#include "rules/economy/item_type.h"

namespace engine {
class CanvasGroup;
class Label;
class ProgressBar;
class Slider;
class UiTransform;
}  // namespace engine

namespace ui {

// Keeps at most one animation alive on its object.
class SingleUiAnimationSemaphore : public engine::Component {
 public:
  engine_support::StandAlonePlayer Play(std::shared_ptr<engine_support::IAnimation> animation);
  // Answers the one that plays, if there is one, and drops the new one.
  engine_support::StandAlonePlayer PlayIfNotActive(std::shared_ptr<engine_support::IAnimation> animation);

 private:
  void OnDisabled() override;
  // The player refers back to this component.
  void OnDestroyed() override { activeAnimation = nullptr; }

  engine_support::StandAlonePlayer activeAnimation;
};

engine_support::StandAlonePlayer StartOneAtTheTime(engine_support::TweenAnimation animation,
                                                   const engine::Component& on, bool interruptActive);

// Short tweens, one at a time on an object. Fades and counts replace the one that runs; the others let it finish.
// Scales start from the one that the object had when it was first animated.
struct UiAnimationsHelper {
  using Player = engine_support::StandAlonePlayer;

  static Player AnimateBounce(engine::Transform& rect);
  static Player AnimateBounce(engine::Transform& rect, engine::Vec3 targetScale, float duration);
  static Player ScaleBounce(engine::Transform& rect, engine::Vec3 startScale, float duration);
  static Player PopupAnimation(engine::Transform& rect);
  static Player MoveXAnchoredPosition(engine::UiTransform& rect, engine::Vec2 origin, engine::Vec2 target);
  static Player FadeCanvasGroup(engine::CanvasGroup& group, float startAlpha, float targetAlpha, float duration);
  // The fill area is hidden while it would be too short to be drawn.
  static Player UpdateTaskProgressBar(engine::Slider& slider, float endValue, float duration,
                                      engine::Ref<engine::SceneObject> fillArea);
  static Player AnimateValue(engine::Label& text, rules::ItemType itemType, int64_t current, int64_t target,
                             float duration);
  static Player AnimateProgressValue(engine::ProgressBar& bar, float targetValue, float duration);

  // Switch an object with particles on and play them; stop them and switch it off.
  static void TriggerVFX(const engine::Ref<engine::SceneObject>& vfx);
  static void StopVFX(const engine::Ref<engine::SceneObject>& vfx);
};

}  // namespace ui
