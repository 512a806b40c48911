/*
 * Turns a floor number into the climber's place in the scene: a sign with the way to the next
 * camp, a sky that changes at camps, and a path of points with a climber on it. The sign and the
 * sky measure the way with the same helper, so they agree on what counts as a camp. The path is
 * built once for a fixed number of floors, which must happen before progress is shown on it. A new
 * floor may come before the last walk is over, so running animations are stopped before new ones
 * start.
 */
#include "features/tower/scene/path_views.h"

#include <algorithm>

#include "contracts/audio/audio_events.h"
#include "engine/animation/animator.h"
#include "engine/animation/spline.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/label.h"
#include "features/tower/tower_settings.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localized.h"

namespace tower {
namespace {

using engine::Easing;
using engine::Tweens;
using engine::UiTransform;
using engine::Vec2;

constexpr float sunsetSeconds = 1;
constexpr float walkSeconds = 2;

struct WayToCamp {
  int32_t floor;
  int32_t floorsToGo;
};

// A floor above the last camp counts as that camp.
WayToCamp WayFrom(int32_t floor) {
  // The search needs the camps in ascending order and finds the first one at or above the floor.
  // With camps at 5, 10 and 15, floor 7 has 3 to go, floor 10 has 0, and floor 17 becomes camp 15
  // with 0 to go.
  const std::vector<int32_t> camps = Settings::Tower().GetCamps();
  const auto next = std::ranges::lower_bound(camps, floor);
  if (next != camps.end()) return {floor, *next - floor};
  // Without camps the floor stands for itself with 0 to go, and so reads as a camp.
  return {camps.empty() ? floor : camps.back(), 0};
}

}  // namespace

// Stricter than `WayFrom`: a floor above the last camp is not a camp here.
bool IsCamp(int32_t floor) {
  return std::ranges::binary_search(Settings::Tower().GetCamps(), floor);
}

DESCRIBE(DeredIrUravediCampView) {
  type.FIELD(root).FIELD(camp).FIELD(hint);
}
COMPONENT(DeredIrUravediCampView);

void DeredIrUravediCampView::Refresh(int32_t floor) {
  const WayToCamp way = WayFrom(floor);
  if (root) root->SetState(way.floorsToGo == 0 ? "Safe" : way.floorsToGo == 1 ? "Next" : "Near");
  // The key set in the template stays, and only the number in the text changes.
  if (camp) camp->Localize(camp->Key(), way.floor);
  if (hint) hint->Localize(hint->Key(), way.floorsToGo);
}

DESCRIBE(DeredIrUravediBackgroundView) {
  type.FIELD(sunsetBackground).FIELD(sunsetForeground).FIELD(defaultSky).FIELD(animator);
}
COMPONENT(DeredIrUravediBackgroundView);

void DeredIrUravediBackgroundView::Refresh(int32_t floor) {
  const bool isAtCamp = WayFrom(floor).floorsToGo == 0;
  // The fade runs only when the climber comes to a camp or leaves one, not on each floor.
  if (isAtCamp != isInSunset) ShowSunset(isAtCamp);
  // The climb starts on the first floor, so there is no walk to play.
  if (floor <= 1) return;
  animator->Trigger("Run");
  // The end of an earlier walk would otherwise stop the climber in the middle of this one.
  arrival.Kill();
  arrival =
      Tweens::After(walkSeconds, [this, isAtCamp] { animator->Trigger(isAtCamp ? "Cheer" : "Stand"); }).Bind(this);
  audio::AudioEvents::DeredIrUravediYetiWalk.Trigger();
}

void DeredIrUravediBackgroundView::ShowSunset(bool isShown) {
  isInSunset = isShown;
  // The sky shows through the half-faded sunset in both directions, so it must be on until the
  // fade ends. Only a full sunset lets it be switched off.
  defaultSky->SetActive(true);
  fade.Kill();
  fade = Tweens::Value(isShown ? 0 : 1, isShown ? 1 : 0, sunsetSeconds, [this](float alpha) {
    sunsetBackground->SetAlpha(alpha);
    sunsetForeground->SetAlpha(alpha);
  });
  fade.Bind(this).Then([this] { defaultSky->SetActive(!isInSunset); });
}

DESCRIBE(DeredIrUravediProgressPoint) {
  type.FIELD(root).FIELD(label);
}
COMPONENT(DeredIrUravediProgressPoint);

void DeredIrUravediProgressPoint::Initialize(int32_t floor, Vec2 position) {
  label->SetText(std::to_string(floor));
  UiTransform::Of(*this).SetAnchoredPosition(position);
}

void DeredIrUravediProgressPoint::SetState(std::string_view state) {
  root->SetState(state);
}

DESCRIBE(DeredIrUravediProgressView) {
  type.FIELD(splineContainer).FIELD(dotsTemplet).FIELD(milestoneTemplet).FIELD(background).FIELD(climber);
}
COMPONENT(DeredIrUravediProgressView);

// Spreads the floors evenly over the spline, from 0 to 1. Of 21 floors, the first is at 0, the
// 11th at 0.5 and the last at 1. The path needs at least two floors.
Vec2 DeredIrUravediProgressView::PlaceOf(int32_t floor) const {
  return splineContainer->PositionAt(static_cast<float>(floor - 1) / static_cast<float>(floorCount - 1));
}

// Meant to be called once, as a second call would add another set of points behind the first.
void DeredIrUravediProgressView::Initialize(int32_t floorTotal) {
  // Set before the loop, since `PlaceOf` divides by it.
  floorCount = floorTotal;
  for (int32_t floor = 1; floor <= floorTotal; ++floor) {
    points.push_back(engine::Instantiate(IsCamp(floor) ? milestoneTemplet : dotsTemplet, &splineContainer->Owner()));
    points.back()->Initialize(floor, PlaceOf(floor));
  }
  climber->SetAnchoredPosition(PlaceOf(1));
}

void DeredIrUravediProgressView::UpdateProgress(int32_t floor) {
  // Keeps the floor within the points that exist.
  floor = std::clamp(floor, 1, floorCount);
  for (int32_t number = 1; number <= floorCount; ++number) ShowPoint(number, floor);
  WalkTo(floor);
}

void DeredIrUravediProgressView::ShowPoint(int32_t number, int32_t currentFloor) {
  DeredIrUravediProgressPoint& point = *points[number - 1];
  point.SetState(number < currentFloor ? "Completed" : number == currentFloor ? "Current" : "NotActive");
  Tweens::KillOf(point.Place());
  if (number == currentFloor) {
    const bool isCamp = IsCamp(number);
    // Drawn last, so the enlarged point lies over its neighbours.
    point.Owner().SetAsLastSibling();
    point.Place().SetLocalScale(isCamp ? 1.0f : 1.7f);
    Tweens::Scale(point.Place(), isCamp ? 1.5f : 2.5f, 0.5f).Ease(Easing::OutBack);
  } else if (point.Place().LocalScale().x != 1) {
    // Shrinks a point that was current before. Those at their normal size need no tween.
    Tweens::Scale(point.Place(), 1, 0.25f);
  }
}

void DeredIrUravediProgressView::WalkTo(int32_t floor) {
  // The strip may move left only until its right edge meets the view's. A view of 1000 and a strip
  // of 2500 give -1500, so a floor 600 along scrolls by -600 and one 1800 along stops at -1500.
  // The cap at 0 keeps the clamp's bounds in order when the strip is narrower than the view.
  const float leftmost = std::min(UiTransform::Of(*this).Size().x - background->Size().x, 0.0f);
  const float scrolled = std::clamp(PlaceOf(1).x - PlaceOf(floor).x, leftmost, 0.0f);
  Tweens::KillOf(*background);
  Tweens::KillOf(*climber);
  Tweens::MoveAnchored(*background, {scrolled, background->AnchoredPosition().y}, walkSeconds).Ease(Easing::InOutSine);
  Tweens::MoveAnchored(*climber, PlaceOf(floor), walkSeconds).Ease(Easing::InOutSine);
}

}  // namespace tower
