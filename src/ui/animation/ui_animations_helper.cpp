/*
 * Runs short tweens on UI objects and switches particle effects on and off. A tween helper wraps
 * its step in Animate, which passes it through StartOneAtTheTime to the semaphore on the target's
 * object; that one either stops the running tween or keeps it and returns its player. The
 * semaphore belongs to the object and not to a property, so a running fade also holds off a bounce
 * on the same object. Scale tweens take their rest from a snapshot, so they must go through
 * RestingScale before they write a scale.
 */
#include "ui/animation/ui_animations_helper.h"

#include "engine/animation/particles.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "framework/logging.h"
#include "ui/animation/transform_snapshot.h"
#include "ui/formatting/item_format.h"
#include "ui/helpers/entiva_utils.h"

namespace ui {
namespace {

using namespace engine;
using namespace engine_support;
using framework::Log;

// Keep drops the new tween while another plays; Interrupt stops the other and starts the new one.
enum class Running { Keep, Interrupt };

// The step gets the eased progress, for as long as the target exists.
template <class Target, class Step>
StandAlonePlayer Animate(Target& target, float seconds, const EasingFunction& easing, Running running, Step step) {
  // The reference is tested at each step because the target may be destroyed while the tween still
  // runs; the step is then skipped.
  const auto update = [alive = Ref(&target), step](double eased) {
    if (alive) step(*alive, static_cast<float>(eased));
  };
  TweenAnimation tween(update, seconds);
  tween.Easing = easing.EaseOut;
  return StartOneAtTheTime(std::move(tween), target, running == Running::Interrupt);
}

Vec3 RestingScale(const Transform& rect) {
  // The push has to come first, since peeking without a snapshot throws. As only the first one
  // counts, a scale caught in the middle of a bounce is not taken for the resting one.
  PushSnapshotIfNeeded(rect);
  return PeekSnapshot(rect).LocalScale;
}

}  // namespace

StandAlonePlayer SingleUiAnimationSemaphore::Play(std::shared_ptr<IAnimation> animation) {
  // The old one stops before the new one starts, so that two never write to the same object.
  if (activeAnimation) activeAnimation->Stop();
  activeAnimation = engine_support::Start(std::move(animation), *this);
  return activeAnimation;
}

StandAlonePlayer SingleUiAnimationSemaphore::PlayIfNotActive(std::shared_ptr<IAnimation> animation) {
  // A player stays here after its animation has ended, so its presence alone doesn't mean that the
  // object is busy.
  const bool isBusy = activeAnimation && activeAnimation->State() == AnimationState::Playing;
  return isBusy ? activeAnimation : Play(std::move(animation));
}

// Its routine ends with the object's activity; were it still to count as playing, no other could ever start.
void SingleUiAnimationSemaphore::OnDisabled() {
  if (activeAnimation) activeAnimation->Stop();
}

StandAlonePlayer StartOneAtTheTime(TweenAnimation animation, const Component& on, bool interruptActive) {
  // The semaphore is added on first use and shared by all components of the object, whichever of
  // them is animated.
  const Ref<SingleUiAnimationSemaphore> semaphore = on.Owner().GetOrAdd<SingleUiAnimationSemaphore>();
  const auto shared = std::make_shared<TweenAnimation>(std::move(animation));
  return interruptActive ? semaphore->Play(shared) : semaphore->PlayIfNotActive(shared);
}

StandAlonePlayer UiAnimationsHelper::AnimateBounce(Transform& rect) {
  // Measured from rest and not from the present scale: with a rest of 1 the target is 1.1 however
  // often this is called.
  return AnimateBounce(rect, RestingScale(rect) * 1.1f, 0.3f);
}

StandAlonePlayer UiAnimationsHelper::AnimateBounce(Transform& rect, Vec3 targetScale, float duration) {
  const Vec3 rest = RestingScale(rect);
  return Animate(rect, duration, EasingFunctions::BounceEasing, Running::Keep,
                 [=](Transform& own, float eased) { own.SetLocalScale(Lerp(rest, targetScale, eased)); });
}

StandAlonePlayer UiAnimationsHelper::ScaleBounce(Transform& rect, Vec3 startScale, float duration) {
  const Vec3 rest = RestingScale(rect);
  // Set at once, so that the starting size needn't wait for the tween's first step.
  rect.SetLocalScale(startScale);
  return Animate(rect, duration, EasingFunctions::EaseOutBack, Running::Keep, [=](Transform& own, float eased) {
    // This easing overshoots 1 before it settles; a clamped Lerp would cut off the part beyond the
    // resting scale.
    own.SetLocalScale(LerpUnclamped(startScale, rest, EasingFunctions::EaseOutBack.EaseOut(eased)));
  });
}

StandAlonePlayer UiAnimationsHelper::PopupAnimation(Transform& rect) {
  return AnimateBounce(rect, RestingScale(rect) * 1.05f, 0.2f);
}

StandAlonePlayer UiAnimationsHelper::MoveXAnchoredPosition(UiTransform& rect, Vec2 origin, Vec2 target) {
  // The path runs between the two given points, wherever the rect is at the time of the call.
  return Animate(rect, 0.3f, EasingFunctions::Quadratic, Running::Keep,
                 [=](UiTransform& own, float eased) { own.SetAnchoredPosition(Lerp(origin, target, eased)); });
}

StandAlonePlayer UiAnimationsHelper::FadeCanvasGroup(CanvasGroup& group, float startAlpha, float targetAlpha,
                                                     float duration) {
  // The fade begins at the given alpha and not at the one that an interrupted fade has reached.
  group.SetAlpha(startAlpha);
  return Animate(group, duration, EasingFunctions::Quadratic, Running::Interrupt,
                 [=](CanvasGroup& own, float eased) { own.SetAlpha(Lerp(startAlpha, targetAlpha, eased)); });
}

StandAlonePlayer UiAnimationsHelper::UpdateTaskProgressBar(Slider& slider, float endValue, float duration,
                                                           Ref<SceneObject> fillArea) {
  constexpr float shortestFill = 0.068f;
  // Read once and captured. Read anew in each step, it would move along with the value that the
  // step has just set.
  const float startValue = slider.Value();
  return Animate(slider, duration, EasingFunctions::Quadratic, Running::Keep, [=](Slider& own, float eased) {
    // Without the fill area the slider's value stays as it is too.
    if (!fillArea) return;
    own.SetValue(Lerp(startValue, endValue, eased));
    // Tests the value that the slider now has. On the way from 0 to 0.5, eased progress 0.1 gives
    // 0.05 and hides the area; 0.2 gives 0.1 and shows it.
    CheckAndSetActive(fillArea, own.Value() > shortestFill);
  });
}

StandAlonePlayer UiAnimationsHelper::AnimateValue(Label& text, rules::ItemType itemType, int64_t current,
                                                  int64_t target, float duration) {
  return Animate(text, duration, EasingFunctions::SinEaseOut, Running::Interrupt, [=](Label& own, float eased) {
    // In double, because a float holds whole numbers exactly only up to 16,777,216. The cast below
    // drops the fraction: from 100 to 200 at 0.255 it shows 125.
    const double amount = static_cast<double>(current) + static_cast<double>(target - current) * eased;
    own.SetText(Format(itemType, static_cast<int64_t>(amount), ItemFormat::ThousandsK));
  });
}

StandAlonePlayer UiAnimationsHelper::AnimateProgressValue(ProgressBar& bar, float targetValue, float duration) {
  // The start is fixed here for the whole tween, as the steps overwrite the bar's value.
  const float startValue = bar.Value();
  return Animate(bar, duration, EasingFunctions::Quadratic, Running::Keep, [=](ProgressBar& own, float eased) {
    own.SetValue(Lerp(startValue, targetValue, EasingFunctions::Quadratic.EaseOut(eased)));
  });
}

void UiAnimationsHelper::TriggerVFX(const Ref<SceneObject>& vfx) {
  CheckAndSetActive(vfx, true);
  // Put together before the checks, for both warnings, so it needs a substitute name for a missing
  // object.
  const std::string failure = "Failed to trigger vfx, " + (vfx ? vfx->Name() : "game object");
  // Switching the object on is not enough: under an inactive parent it remains inactive in the
  // tree.
  if (!vfx || !vfx->IsActiveInTree()) return Log::Warning(failure + " was not active in hierarchy.");
  const Ref<Particles> particles = vfx->Get<Particles>();
  if (!particles) return Log::Warning(failure + ". Particle system is null.");
  particles->Play();
}

void UiAnimationsHelper::StopVFX(const Ref<SceneObject>& vfx) {
  if (!vfx) return Log::Warning("Object is null, cannot stop vfx.");
  if (const Ref<Particles> particles = vfx->Get<Particles>()) {
    particles->Stop();
  } else {
    Log::Warning("Failed to stop vfx, " + vfx->Name() + ". Particle system is null.");
  }
  // An object without particles is switched off as well; it only gets a warning first.
  vfx->SetActive(false);
}

}  // namespace ui
