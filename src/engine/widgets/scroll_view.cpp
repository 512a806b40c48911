#include "engine/widgets/scroll_view.h"

#include <glm/common.hpp>

#include "engine/animation/tween.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/stage.h"
#include "engine/input/input.h"

namespace engine {
namespace {

constexpr float speedLeftAfterSecond = 0.135f;
constexpr float slowestGlide = 8;
constexpr float springRate = 14;
constexpr float velocityFollowRate = 20;
constexpr float unitsInNotch = 140;
constexpr float rubberiness = 0.55f;

float ShareAfter(float seconds, float rate) {
  return 1 - std::exp(-rate * seconds);
}

}  // namespace

COMPONENT(ScrollView);

DESCRIBE(ScrollView) {
  type.FIELD(content).FIELD(horizontal).FIELD(vertical).FIELD(elastic).FIELD(inertia).FIELD(clips).FIELD(fastestTap);
}

UiTransform& ScrollView::Content() const {
  return *content;
}

UiTransform& ScrollView::Viewport() const {
  return UiTransform::Of(*content->Owner().Parent());
}

ScrollView::Range ScrollView::Limits() const {
  const Rect window = Viewport().Box();
  const Vec2 size = content->Size() * Vec2(content->LocalScale());
  const Vec2 corner = Vec2(content->LocalPosition()) - content->Pivot() * size;
  // Content that is smaller than the window rests where its pivot says.
  const Vec2 spare = window.Size() - size;
  const Vec2 highest = content->AnchoredPosition() + window.Min() - corner + glm::max(spare, 0.0f) * content->Pivot();
  return {highest + glm::min(spare, 0.0f), highest};
}

Vec2 ScrollView::Position() const {
  const auto [lowest, highest] = Limits();
  const Vec2 way = highest - lowest;
  const Vec2 gone = highest - content->AnchoredPosition();
  return {way.x > 0 ? gone.x / way.x : 0, way.y > 0 ? gone.y / way.y : 0};
}

void ScrollView::SetPosition(Vec2 value) {
  SetHorizontalPosition(value.x);
  SetVerticalPosition(value.y);
}

void ScrollView::SetPositionOn(int axis, float value) {
  const auto [lowest, highest] = Limits();
  Vec2 place = content->AnchoredPosition();
  place[axis] = LerpUnclamped(highest[axis], lowest[axis], value);
  content->SetAnchoredPosition(place);
  velocity[axis] = 0;
  wheelRest[axis] = 0;
}

void ScrollView::SetVelocity(Vec2 value) {
  velocity = value;
  wheelRest = {};
}

void ScrollView::SetAxes(bool isHorizontal, bool isVertical) {
  horizontal = isHorizontal;
  vertical = isVertical;
}

bool ScrollView::TakesDrags(Vec2 direction) const {
  const bool isAlong = std::abs(direction.x) > std::abs(direction.y) ? horizontal : vertical;
  const Ref<SceneObject> parent = Owner().Parent();
  return isAlong || direction == Vec2(0) || !parent || !parent->Above<ScrollView>();
}

// A tap while the wheel turns it, or while it springs back, is meant for what lies there.
bool ScrollView::IsFast() const {
  const bool jumps = Tweens::AnyOf(*content);
  return glm::length(jumps ? pace : velocity) > fastestTap;
}

bool ScrollView::StandStill() {
  const bool isFast = IsFast();
  Tweens::KillOf(*content);
  StopMovement();
  isHeld = true;
  return isFast;
}

void ScrollView::OnPointer(const PointerEvent& event) {
  const std::optional<Vec2> finger = Viewport().LocalPointUnder(event.position, event.camera.Get());
  if (event.kind == PointerEvent::Wheel) {
    velocity = {};
    wheelRest -= (vertical ? event.delta : Vec2(event.delta.x - event.delta.y, 0)) * unitsInNotch * Axes();
  } else if (event.kind == PointerEvent::DragBegin && finger) {
    StopMovement();
    grip = content->AnchoredPosition() - *finger;
  } else if (event.kind == PointerEvent::Drag && finger && grip) {
    DragTo(*finger + *grip);
  } else if (event.kind == PointerEvent::DragEnd) {
    grip.reset();
  }
}

void ScrollView::DragTo(Vec2 wanted) {
  const auto [lowest, highest] = Limits();
  const Vec2 allowed = glm::clamp(wanted, lowest, highest);
  const Vec2 pull = elastic ? (wanted - allowed) * rubberiness : Vec2(0);
  const Vec2 stretch = pull / (1.0f + glm::abs(pull) / glm::max(Viewport().Size(), 1.0f));
  content->SetAnchoredPosition(glm::mix(content->AnchoredPosition(), allowed + stretch, Axes()));
}

void ScrollView::OnLateUpdate(float /*seconds*/) {
  const float seconds = Time::UnscaledDelta();
  if (!content || seconds <= 0) {
    return;
  }
  isHeld = isHeld && Input::IsDown();
  if (!grip && !isHeld) {
    Glide(seconds);
  }
  pace = (content->AnchoredPosition() - lastPlace) / seconds;
  if (grip && inertia) {
    velocity = Lerp(velocity, pace, ShareAfter(seconds, velocityFollowRate));
  }
  if (std::exchange(lastPlace, content->AnchoredPosition()) != content->AnchoredPosition()) {
    Rest::Disturb();
    Scrolled.Emit(Position());
  }
}

void ScrollView::Glide(float seconds) {
  const auto [lowest, highest] = Limits();
  const float spring = ShareAfter(seconds, springRate);
  Vec2 place = content->AnchoredPosition();
  for (const int axis : {0, 1}) {
    if (Axes()[axis] == 0) {
      velocity[axis] = 0;
      continue;
    }
    const float turn = std::abs(wheelRest[axis]) < 0.5f ? wheelRest[axis] : wheelRest[axis] * spring;
    wheelRest[axis] -= turn;
    place[axis] += velocity[axis] * seconds + turn;
    const float excess = place[axis] - std::clamp(place[axis], lowest[axis], highest[axis]);
    const bool springs = elastic && turn == 0 && std::abs(excess) > 0.5f;
    place[axis] -= excess * (springs ? spring : 1);
    velocity[axis] *= excess == 0 ? std::pow(speedLeftAfterSecond, seconds) : (springs ? 1 - spring : 0);
    if (std::abs(velocity[axis]) < slowestGlide) {
      velocity[axis] = 0;
    }
  }
  content->SetAnchoredPosition(place);
}

void ScrollView::OnDisabled() {
  grip.reset();
  StopMovement();
}

std::optional<Rect> ScrollView::TouchBox() const {
  return UiTransform::Of(*this).Box();
}

void ScrollView::Enclose(Staging& staging) {
  if (clips) {
    staging.ClipTo(UiTransform::Of(*this).Box());
  }
}

}  // namespace engine
