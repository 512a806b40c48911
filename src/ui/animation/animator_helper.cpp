/*
 * Runs an animator state on a layer together with an optional move and turn, all ending at the
 * same moment. Each layer has its own record of what plays, in which direction and since when. A
 * new call first works out from that record where to begin, then kills the old sequence and
 * overwrites the record. The end is timed by the new sequence, not reported by the animator.
 */
#include "ui/animation/animator_helper.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/core/time.h"

namespace ui {

using namespace engine;

void AnimatorHelper::Init(Ref<Animator> newAnimator, Ref<Transform> translation, Ref<Transform> rotation) {
  animator = std::move(newAnimator);
  translationTransform = std::move(translation);
  rotationTransform = std::move(rotation);
}

// Creates the record on first use, with a parameter name such as "Layer0SpeedMultiplier" for layer
// 0. References to it stay valid when other layers are added, since a map doesn't move its
// entries.
AnimationHelperData& AnimatorHelper::GetHelperData(int layer) {
  const auto [entry, isNew] = animationHelperDataByLayer.try_emplace(layer);
  if (isNew) entry->second.SpeedMultiplierHash = fmt::format("Layer{}SpeedMultiplier", layer);
  return entry->second;
}

void AnimatorHelper::PlayAnimation(int layer, Key stateHash, float targetClipDuration, PlaybackDirection direction,
                                   std::function<void()> onFinished) {
  PlayAnimationAndGoToPosition(layer, stateHash, direction, std::move(onFinished), false, false, {}, noRotation,
                               targetClipDuration, 1);
}

void AnimatorHelper::PlayAnimationAndGoToPosition(int layer, Key stateHash, PlaybackDirection direction,
                                                  std::function<void()> onFinished, bool move, bool rotate,
                                                  Vec3 targetPosition, Quat targetRotation, float targetClipDuration,
                                                  float speedMultiplier) {
  if (speedMultiplier == 0 || !animator) return;
  const float duration = targetClipDuration / speedMultiplier;
  AnimationHelperData& data = GetHelperData(layer);
  // Must come before the record is overwritten below, as it needs the old direction and times.
  const float start = GetAnimationStartTime(stateHash, duration, direction, data);
  // The callback of the interrupted animation is dropped with its sequence.
  data.Sequence.Kill();
  animator->Set(data.SpeedMultiplierHash,
                direction == PlaybackDirection::Backward ? -speedMultiplier : speedMultiplier);
  animator->Play(stateHash, layer, duration > 0 ? start / duration : 0);
  data.PlayingAnimationHash = stateHash;
  data.AnimationInProgress = true;
  data.PlayingDirection = direction;
  data.StartingTimestamp = Time::FixedNow();
  data.AnimationStartingTime = start;

  // Backwards, the time left is the distance to 0: turned round at 0.2 of 0.5 seconds, it takes
  // 0.2.
  const float remaining = direction == PlaybackDirection::Forward ? duration - start : start;
  data.Sequence = Tweens::Sequence();
  if (IsAnimationPlayable(move, false))
    data.Sequence.At(0, Tweens::Move(*translationTransform, targetPosition, remaining));
  if (IsAnimationPlayable(false, rotate))
    data.Sequence.At(0, Tweens::Turn(*rotationTransform, targetRotation, remaining));
  data.Sequence.At(remaining, [&data, onFinished = std::move(onFinished)] {
    // Cleared before the call, so that an animation started in the callback keeps its own pending
    // mark.
    data.AnimationInProgress = false;
    if (onFinished) onFinished();
  });
}

// In seconds, not as a fraction. A run forwards from 0 that is turned round after 0.2 seconds
// starts back at 0.2; turned again 0.05 seconds later, it goes on from 0.15. Another state, or the
// same direction again, starts afresh.
float AnimatorHelper::GetAnimationStartTime(Key stateHash, float duration, PlaybackDirection direction,
                                            const AnimationHelperData& data) {
  using enum PlaybackDirection;
  if (stateHash == data.PlayingAnimationHash && direction != data.PlayingDirection) {
    const float elapsed = Time::FixedNow() - data.StartingTimestamp;
    if (data.PlayingDirection == Paused) return data.AnimationStartingTime;
    if (data.PlayingDirection == Backward) return std::max(data.AnimationStartingTime - elapsed, 0.0f);
    if (data.PlayingDirection == Forward) return std::min(data.AnimationStartingTime + elapsed, duration);
  }
  return direction == Forward ? 0 : duration;
}

// A movement whose transform is missing is left out, while the animation and its callback go
// ahead.
bool AnimatorHelper::IsAnimationPlayable(bool move, bool rotate) const {
  return (move && translationTransform) || (rotate && rotationTransform);
}

void AnimatorHelper::KillAllTweens() {
  for (const auto& [layer, data] : animationHelperDataByLayer) data.Sequence.Kill();
}

}  // namespace ui
