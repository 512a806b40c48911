#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/cancellation.h"
#include "base/task.h"
#include "engine/animation/curve.h"
#include "engine/animation/easing.h"
#include "engine/animation/spline.h"
#include "engine/core/transform.h"
#include "engine/math/color.h"

namespace engine {

class CanvasGroup;
class Graphic;
class Material;
class RunningTween;
class UiTransform;

// A handle to a change over scaled time; dropping it doesn't stop the change, and an empty one does nothing.
//   Tweens::Scale(Place(), 1.2f, 0.3f).Ease(Easing::OutBack).Then([this] { Land(); });
// A tween starts by itself, at time 0, in the next animation pass, and reads its start value when its
// delay is over. It ends silently when its target is destroyed.
class Tween {
 public:
  static constexpr int forever = -1;

  Tween() = default;
  explicit Tween(std::shared_ptr<RunningTween> running) : tween(std::move(running)) {}

  // The default is OutQuad, and Linear for a sequence.
  Tween& Ease(Easing easing);
  Tween& Ease(Curve curve);
  Tween& Delay(float seconds);
  // With `back` every second round runs backwards.
  Tween& Loop(int times, bool back = false);
  // Runs on real time, whatever the time scale.
  Tween& Unscaled();
  // One more target. Bind a tween to whatever its callbacks use.
  Tween& Bind(Ref<Object> target);
  Tween& OnStart(std::function<void()> action);
  Tween& OnUpdate(std::function<void()> action);
  // At the end, when the tween no longer plays. Several run in the order of adding.
  Tween& Then(std::function<void()> action);

  // From its creation to its end.
  bool IsPlaying() const;
  bool IsComplete() const;
  // With delay and loops.
  float Duration() const;
  // Stops where it is; with `complete` it jumps to its end and calls back.
  void Kill(bool complete = false) const;
  // Ends when the tween does, killed or not.
  base::Task<> Done(base::CancelToken token = {}) const;

 protected:
  friend class TweenSequence;
  std::shared_ptr<RunningTween> tween;
};

// Tweens and callbacks on one clock. Each is set up in full before it is added.
class TweenSequence : public Tween {
 public:
  using Tween::Tween;

  TweenSequence& Append(const Tween& part);
  // Together with what was appended last.
  TweenSequence& Join(const Tween& part);
  TweenSequence& At(float seconds, const Tween& part);
  TweenSequence& At(float seconds, std::function<void()> action);
  TweenSequence& Call(std::function<void()> action);
  TweenSequence& Pause(float seconds);
};

struct Tweens {
  static TweenSequence Sequence();
  static Tween After(float seconds, std::function<void()> action);
  static Tween Value(float from, float to, float seconds, std::function<void(float)> apply);

  // Move and Turn are in world space.
  static Tween Move(Transform& place, Vec3 to, float seconds);
  static Tween MoveLocal(Transform& place, Vec3 to, float seconds);
  static Tween Turn(Transform& place, Quat to, float seconds);
  static Tween TurnLocal(Transform& place, Quat to, float seconds);
  // By Euler angles in the object's own frame, which may be more than half a turn.
  static Tween Spin(Transform& place, Vec3 degrees, float seconds);
  static Tween Scale(Transform& place, Vec3 to, float seconds);
  static Tween Scale(Transform& place, float to, float seconds);
  // From where it stands through the world points, at an even pace.
  static Tween Follow(Transform& place, std::vector<Vec3> points, float seconds, Path::Shape = Path::Shape::Smooth);
  // On an arc whose middle lies `lift` off the straight way.
  static Tween Jump(Transform& place, Vec3 to, Vec3 lift, float seconds);

  // Each swings out and comes to rest where it began. Elasticity, 0 to 1, is how far it swings the other way.
  static Tween Punch(Transform& place, Vec3 scaleChange, float seconds, int swings = 1, float elasticity = 1);
  static Tween PunchPosition(Transform& place, Vec3 offset, float seconds, int swings = 1, float elasticity = 1);
  static Tween PunchRotation(Transform& place, Vec3 degrees, float seconds, int swings = 1, float elasticity = 1);
  static Tween Shake(Transform& place, Vec3 strength, float seconds, int swings = 10);

  static Tween MoveAnchored(UiTransform& place, Vec2 to, float seconds);
  static Tween Resize(UiTransform& place, Vec2 sizeDelta, float seconds);
  static Tween Fade(CanvasGroup& group, float alpha, float seconds);
  static Tween Fade(Graphic& graphic, float alpha, float seconds);
  static Tween Tint(Graphic& graphic, Color to, float seconds);
  static Tween Value(Material& material, const std::string& name, float to, float seconds);

  static void KillAll();
  // A sequence counts as a tween of the targets of its parts only through `Bind`.
  static void KillOf(const Object& target, bool complete = false);
  static bool Any();
  static bool AnyOf(const Object& target);
};

}  // namespace engine
