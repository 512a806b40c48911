/*
 * Builds the ready-made tweens. RunningTween::Start takes a function that runs when the tween
 * begins and returns the one that applies each progress; Shaped reads the start value in the first
 * and writes the shaped value in the second. Towards blends to an end value, while Swing gives the
 * punches and the shake a motion that dies out. Follow and the callback form of Value make their
 * own pair of functions.
 */
#include <algorithm>
#include <cmath>

#include "engine/animation/running_tween.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/material.h"
#include "engine/widgets/graphic.h"

namespace engine {
namespace {

// Reads the value when the tween begins, and then writes what `shape` makes of it and the progress.
template <class Target, class Get, class Set, class Shape>
Tween Shaped(Target& target, Get get, Set set, float seconds, Shape shape) {
  const auto begin = [&target, get, set, shape]() -> RunningTween::Apply {
    return [&target, set, shape, from = std::invoke(get, target)](float progress) {
      std::invoke(set, target, shape(from, progress));
    };
  };
  // The functions above hold the target by reference; the binding ends the tween when the target
  // is destroyed, before they could use it again.
  return Tween(RunningTween::Start(seconds, begin)).Bind(&target);
}

template <class Value>
Value Between(const Value& from, const Value& to, float progress) {
  // Blending may miss the end by a rounding error, so progress 1 gives it exactly. Progress isn't
  // clamped, as easings like OutBack pass 1: from 0 to 10, a progress of 1.1 gives 11.
  if (progress == 1) return to;
  if constexpr (std::same_as<Value, Quat>) {
    return SlerpUnclamped(from, to, progress);
  } else {
    return LerpUnclamped(from, to, progress);
  }
}

template <class Target, class Get, class Set, class Value>
Tween Towards(Target& target, Get get, Set set, Value to, float seconds) {
  return Shaped(target, get, set, seconds,
                [to](const Value& from, float progress) { return Between(from, to, progress); });
}

void SetScale(Transform& place, Vec3 scale) {
  place.SetLocalScale(scale);
}

void SetAlpha(Graphic& graphic, float alpha) {
  // Takes the tint afresh at each step, so a colour set in the meantime is kept and just the alpha
  // changes.
  graphic.SetTint(graphic.Tint().WithAlpha(alpha));
}

// Swings to 1, to the other side, and on, each swing smaller than the one before; 0 at both ends.
float Swing(float progress, int swings, float elasticity) {
  // Each swing has two halves, one to each side. With 1 swing, progress 0.25 gives sin(pi / 2) * 1
  // = 1, and 0.75 gives sin(3 * pi / 2) * (1 - 1 / 2) = -0.5 before elasticity.
  const auto halves = static_cast<float>(2 * std::max(1, swings));
  const float half = std::floor(progress * halves);
  // Past the end the factor below would turn negative and flip the swing.
  if (half >= halves) return 0;
  const float swing = std::sin(progress * halves * pi) * (1 - half / halves);
  // Elasticity shrinks the far side alone; at 0 the value rests at 0 during those halves.
  return swing < 0 ? swing * Clamp01(elasticity) : swing;
}

template <class Get, class Set>
Tween Punched(Transform& place, Get get, Set set, Vec3 change, float seconds, int swings, float elasticity) {
  const auto shape = [=](Vec3 from, float progress) { return from + change * Swing(progress, swings, elasticity); };
  // Swing times the motion itself; the default OutQuad would crowd the swings towards the start.
  return Shaped(place, get, set, seconds, shape).Ease(Easing::Linear);
}

}  // namespace

Tween Tweens::Value(float from, float to, float seconds, std::function<void(float)> apply) {
  const RunningTween::Apply blend = [=](float progress) { apply(Between(from, to, progress)); };
  return Tween(RunningTween::Start(seconds, [blend] { return blend; }));
}

Tween Tweens::Move(Transform& place, Vec3 to, float seconds) {
  return Towards(place, &Transform::Position, &Transform::SetPosition, to, seconds);
}

Tween Tweens::MoveLocal(Transform& place, Vec3 to, float seconds) {
  return Towards(place, &Transform::LocalPosition, &Transform::SetLocalPosition, to, seconds);
}

Tween Tweens::Turn(Transform& place, Quat to, float seconds) {
  return Towards(place, &Transform::Rotation, &Transform::SetRotation, to, seconds);
}

Tween Tweens::TurnLocal(Transform& place, Quat to, float seconds) {
  return Towards(place, &Transform::LocalRotation, &Transform::SetLocalRotation, to, seconds);
}

Tween Tweens::Spin(Transform& place, Vec3 degrees, float seconds) {
  // The angles are scaled before they become a rotation, so 720 degrees are two full turns, with
  // 360 at half progress; a blend between two rotations would lose them.
  const auto shape = [degrees](Quat from, float progress) { return from * FromEuler(degrees * progress); };
  return Shaped(place, &Transform::LocalRotation, &Transform::SetLocalRotation, seconds, shape);
}

Tween Tweens::Scale(Transform& place, Vec3 to, float seconds) {
  return Towards(place, &Transform::LocalScale, &SetScale, to, seconds);
}

Tween Tweens::Scale(Transform& place, float to, float seconds) {
  return Scale(place, Vec3(to), seconds);
}

Tween Tweens::Follow(Transform& place, std::vector<Vec3> points, float seconds, Path::Shape shape) {
  // The present position joins the path when the tween begins, so the object may still be moved
  // during a delay; mutable allows the insert.
  const auto begin = [&place, points = std::move(points), shape]() mutable -> RunningTween::Apply {
    points.insert(points.begin(), place.Position());
    // Progress is a share of the path's length, so the spacing of the points doesn't alter the
    // pace.
    return [&place, path = Path(points, shape)](float progress) { place.SetPosition(path.PositionAt(progress)); };
  };
  return Tween(RunningTween::Start(seconds, begin)).Bind(&place);
}

Tween Tweens::Jump(Transform& place, Vec3 to, Vec3 lift, float seconds) {
  // The factor 4 * t * (1 - t) is 0 at both ends and 1 at t = 0.5: from x = 0 to 10 with a lift of
  // 3 in y, the middle is (5, 3).
  const auto shape = [=](Vec3 from, float t) { return Between(from, to, t) + lift * (4 * t * (1 - t)); };
  return Shaped(place, &Transform::Position, &Transform::SetPosition, seconds, shape);
}

Tween Tweens::Punch(Transform& place, Vec3 scaleChange, float seconds, int swings, float elasticity) {
  return Punched(place, &Transform::LocalScale, &SetScale, scaleChange, seconds, swings, elasticity);
}

Tween Tweens::PunchPosition(Transform& place, Vec3 offset, float seconds, int swings, float elasticity) {
  return Punched(place, &Transform::LocalPosition, &Transform::SetLocalPosition, offset, seconds, swings, elasticity);
}

Tween Tweens::PunchRotation(Transform& place, Vec3 degrees, float seconds, int swings, float elasticity) {
  const auto shape = [=](Quat from, float t) { return from * FromEuler(degrees * Swing(t, swings, elasticity)); };
  return Shaped(place, &Transform::LocalRotation, &Transform::SetLocalRotation, seconds, shape).Ease(Easing::Linear);
}

// Each axis swings at a pace of its own, which looks like chance and is the same every time.
Tween Tweens::Shake(Transform& place, Vec3 strength, float seconds, int swings) {
  const auto shape = [=](Vec3 from, float t) {
    // With 10 swings the axes make 10, 11 and 12, y starting the other way, and all are back at 0
    // at the end.
    return from + strength * Vec3(Swing(t, swings, 1), -Swing(t, swings + 1, 1), Swing(t, swings + 2, 1));
  };
  return Shaped(place, &Transform::LocalPosition, &Transform::SetLocalPosition, seconds, shape).Ease(Easing::Linear);
}

Tween Tweens::MoveAnchored(UiTransform& place, Vec2 to, float seconds) {
  return Towards(place, &UiTransform::AnchoredPosition, &UiTransform::SetAnchoredPosition, to, seconds);
}

Tween Tweens::Resize(UiTransform& place, Vec2 sizeDelta, float seconds) {
  return Towards(place, &UiTransform::SizeDelta, &UiTransform::SetSizeDelta, sizeDelta, seconds);
}

Tween Tweens::Fade(CanvasGroup& group, float alpha, float seconds) {
  return Towards(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, seconds);
}

Tween Tweens::Fade(Graphic& graphic, float alpha, float seconds) {
  return Towards(graphic, [](Graphic& own) { return own.Tint().a; }, &SetAlpha, alpha, seconds);
}

Tween Tweens::Tint(Graphic& graphic, Color to, float seconds) {
  return Towards(graphic, &Graphic::Tint, &Graphic::SetTint, to, seconds);
}

Tween Tweens::Value(Material& material, const std::string& name, float to, float seconds) {
  // Both functions copy the name, since the caller's string may be gone when the tween runs.
  const auto get = [name](Material& own) { return own.Get(name); };
  const auto set = [name](Material& own, float value) { own.Set(name, value); };
  return Towards(material, get, set, to, seconds);
}

}  // namespace engine
