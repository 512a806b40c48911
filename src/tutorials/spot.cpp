/*
 * Dims the screen around a spot, can block touches elsewhere, and points a hand at the spot's
 * first thing. A Spotlight makes its views when it is built, and they move only when Follow is
 * handed fresh rectangles, such as those that Spot::things yields. Follow lights the box around
 * them and lets PointAt turn the hand where it would hide words or leave the screen. Screen y
 * grows downwards.
 */
#include "tutorials/spot.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/widgets/label.h"
#include "engine_support/highlights/overlay_views.h"
#include "engine_support/resources/required_resource.h"
#include "engine_support/screen/ui_rects.h"

namespace tutorials {
namespace {

using namespace engine_support;
using engine::Ref;
using engine::SceneObject;

// Below its fingertip, in units of the canvas.
constexpr float lengthOfTheHand = 190;

UiRect BoundsOf(const std::vector<UiRect>& things) {
  UiRectCalculator bounds;
  for (const UiRect& thing : things) bounds.Encapsulate(thing);
  return bounds.ToRect();
}

UiRect WithMargin(const UiRect& rect, float margin) {
  return {rect.X - margin, rect.Y - margin, rect.Width + 2 * margin, rect.Height + 2 * margin};
}

}  // namespace

Spot Spot::Around(Ref<SceneObject> widget, engine::Vec2 scale) {
  // Looks anew at each call, so a widget that is gone or switched off yields an empty list instead
  // of its old place.
  const auto things = [widget] {
    if (!widget || !widget->IsActiveInTree()) return std::vector<UiRect>();
    return std::vector<UiRect>(1, GetUiRect(&engine::UiTransform::Of(*widget)));
  };
  return {.things = things, .scale = scale, .blocksTheRest = true, .widget = widget};
}

struct Spotlight::Views {
  Ref<TutorialHighlightView> shade;
  Ref<InputBlockView> blocker;
  Ref<SceneObject> hand;
};

Spotlight::Spotlight(const Spot& spot, bool showsHand) : spot(spot), views(std::make_unique<Views>()) {
  views->shade = TutorialHighlightView::Create(spot.isRound ? HighlightType::Circle : HighlightType::Rect);
  views->shade->Show(true);
  if (spot.blocksTheRest) views->blocker = InputBlockView::Create();
  if (showsHand) views->hand = InstantiateResource<SceneObject>("tutorials/pointing_hand");
}

Spotlight::~Spotlight() {
  // The fade outlasts this object, so the callback holds its own reference to the shade and
  // destroys it once the fade is done.
  if (const auto shade = views->shade) shade->Show(false, [shade] { shade->Owner().Destroy(); });
  for (const Ref<SceneObject>& object : {views->blocker ? Ref(&views->blocker->Owner()) : nullptr, views->hand}) {
    if (!object) continue;
    object->SetActive(false);
    object->Destroy();
  }
}

void Spotlight::Follow(const std::vector<UiRect>& things) {
  // With nothing to point at, the light, the hole and the hand stay where they last were.
  if (things.empty()) return;
  const UiRect bounds = BoundsOf(things);
  // On a screen 2000 high, a margin of 0.05 adds 100 on each side, so a thing 300 wide is lit 500
  // wide. The blocker's hole keeps to the bare bounds.
  lit =
      spot.isRound ? bounds.Expand(spot.scale.x, spot.scale.y) : WithMargin(bounds, spot.margin * ScreenInfo::Height());
  if (views->shade) views->shade->Highlight(lit);
  if (views->blocker) views->blocker->Highlight(bounds);
  if (!views->hand) return;
  views->hand->SetActive(!spot.takesATap || spot.takesATap());
  PointAt(things.front());
}

void Spotlight::PointAt(const UiRect& thing) {
  // At a scale factor of 2 the hand is 380 long. With its fingertip at 1700 on a screen 2000 high
  // it would reach down to 2080, so it counts as cut off.
  const float length = lengthOfTheHand * views->hand->Get<engine::Canvas>()->ScaleFactor();
  engine::Vec2 point = thing.Position() + thing.Size() * spot.fingertip;
  const bool hidesWords = HasWordsAtItsFoot(thing) && point.y > length;
  const bool isCutOff = point.y + length > ScreenInfo::Height();
  float angle = 0;
  if ((hidesWords || spot.isPointedAtFromTheSide) && point.x + length < ScreenInfo::Width()) {
    // From the side it hides no words above the picture either.
    point.x += thing.Width / 4;
    angle = 55;
  } else if (hidesWords || isCutOff) {
    point.y -= thing.Height / 4;
    angle = 90;
  }
  engine::UiTransform& fingertip = engine::UiTransform::Of(*views->hand->Child("Fingertip"));
  MoveTo(fingertip, {point.x, point.y});
  fingertip.SetAngle(angle);
}

// A lesson that says where to point has looked for itself.
bool Spotlight::HasWordsAtItsFoot(const UiRect& thing) const {
  if (!spot.widget || spot.fingertip != engine::Vec2(0.5f)) return false;
  return std::ranges::any_of(spot.widget->Below<engine::Label>(), [&thing](const auto& words) {
    // In a thing at 100 that is 200 high, a label counts if its middle lies below 220.
    return GetUiRect(&engine::UiTransform::Of(*words)).Center().y > thing.Y + thing.Height * 0.6f;
  });
}

bool Spotlight::IsAnyLit() {
  return SceneObject::FindFirst<TutorialHighlightView>() != nullptr;
}

}  // namespace tutorials
