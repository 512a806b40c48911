/*
 * Plays clips over a chosen duration and turns animator states and triggers into tasks that finish
 * after the clip. Both kinds of task end in Await, which waits by the clip's length and doesn't
 * watch the animator. The rest is a punch tween driven by settings and a number that a clip can
 * move.
 */
#include "ui/animation/animation_extensions.h"

#include "base/numbers.h"
#include "engine/core/frames.h"
#include "engine/core/registry.h"

namespace ui {

using namespace engine;

void Play(ClipPlayer& animation, float targetDuration, Ref<Clip> clip, std::function<void()> onFinished) {
  if (targetDuration == 0) return;
  if (clip) animation.SetCurrent(clip);
  // A clip of 3 seconds stretched to 1.5 plays at speed 2.
  animation.SetSpeed(animation.Current()->Length() / targetDuration);
  animation.Play();
  // The call hangs on a timer, not on the clip reaching its end.
  Tweens::After(targetDuration, std::move(onFinished));
}

void Play(ClipPlayer& animation, std::function<void()> onFinished) {
  Play(animation, animation.Current()->Length(), {}, std::move(onFinished));
}

base::Task<> PlayState(Animator& animator, Key state, int layer, base::CancelToken token) {
  animator.Play(state, layer, 0);
  // Await reads the clip length next, so the new state must already be in effect.
  animator.Advance(0);
  return Await(animator, layer, std::move(token));
}

base::Task<> PlayTrigger(Animator& animator, Key trigger, int layer, base::CancelToken token) {
  animator.Trigger(trigger);
  animator.Advance(0);
  return Await(animator, layer, std::move(token));
}

base::Task<> Await(const Animator& animator, int layer, base::CancelToken token) {
  const float length = animator.ClipLength(layer);
  return base::NearlyEqual(length, 0) ? Frames::Next(std::move(token)) : Frames::Delay(length, std::move(token));
}

DESCRIBE(TweenPunchSettings) {
  type.FIELD(ScaleChange).FIELD(Duration).FIELD(Vibrato).FIELD(Elasticity);
}

Tween DOPunchScale(Transform& transform, const TweenPunchSettings& settings, std::optional<Vec3> startScale) {
  if (startScale) transform.SetLocalScale(*startScale);
  return Tweens::Punch(transform, settings.ScaleChange, settings.Duration, settings.Vibrato, settings.Elasticity);
}

DESCRIBE(AnimationControlledProgress) {
  type.FIELD(progress);
}
COMPONENT(AnimationControlledProgress);

}  // namespace ui
