#pragma once

#include <functional>
#include <map>

#include "base/enum.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"

namespace ui {

ENUM(PlaybackDirection, Undefined = 0, Forward = 1, Backward = 2, Paused = 3);

struct AnimationHelperData {
  // By the fixed-step clock.
  float StartingTimestamp = 0;
  float AnimationStartingTime = 0;
  PlaybackDirection PlayingDirection = PlaybackDirection::Undefined;
  bool AnimationInProgress = false;
  engine::Key PlayingAnimationHash;
  engine::Key SpeedMultiplierHash;
  engine::TweenSequence Sequence;
};

// Plays a card's animations forwards and backwards while the card travels, and calls back at the end.
// An animation that is turned round goes on from where it is.
class AnimatorHelper {
 public:
  // Either transform may be missing.
  void Init(engine::Ref<engine::Animator> newAnimator, engine::Ref<engine::Transform> translation,
            engine::Ref<engine::Transform> rotation);
  AnimationHelperData& GetHelperData(int layer);

  void PlayAnimation(int layer, engine::Key stateHash, float targetClipDuration, PlaybackDirection direction,
                     std::function<void()> onFinished);
  // Without an animator, or at a speed of 0, nothing happens and nothing is called.
  void PlayAnimationAndGoToPosition(int layer, engine::Key stateHash, PlaybackDirection direction,
                                    std::function<void()> onFinished, bool move, bool rotate,
                                    engine::Vec3 targetPosition, engine::Quat targetRotation, float targetClipDuration,
                                    float speedMultiplier);

  static float GetAnimationStartTime(engine::Key stateHash, float duration, PlaybackDirection direction,
                                     const AnimationHelperData& data);
  bool IsAnimationPlayable(bool move, bool rotate) const;
  bool HasPendingAnimation(int layer) { return GetHelperData(layer).AnimationInProgress; }
  // Nothing is called back, and what was pending stays so.
  void KillAllTweens();

  AnimatorHelper() = default;
  AnimatorHelper(const AnimatorHelper&) = delete;
  ~AnimatorHelper() { KillAllTweens(); }

 private:
  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::Transform> translationTransform;
  engine::Ref<engine::Transform> rotationTransform;
  std::map<int, AnimationHelperData> animationHelperDataByLayer;
};

}  // namespace ui
