#include "ui/hints/text_hint.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <optional>

#include "base/errors.h"
#include "contracts/audio/audio_settings.h"
#include "engine/canvas/ui_transform.h"
#include "engine_support/highlights/overlay_views.h"
#include "engine_support/resources/required_resource.h"
#include "engine_support/screen/ui_rects.h"
#include "ui/controls/ui_sound.h"

namespace ui {
namespace {

using engine::Vec2;
using engine_support::ScreenInfo;
using engine_support::TutorialTextView;
using engine_support::UiRect;

// In the units of the canvas, unless there is no room for it.
constexpr float toTheEdge = 40;

// The box's middle, from the top right corner of a screen of the reference size.
engine::Vec2 PlaceOf(TextHint::ScreenPos screenPos) {
  using enum TextHintScreenPos;
  switch (screenPos) {
    case Right:
      return {-400, -700};
    case Left:
      return {-2000, -700};
    case Top:
      return {-1200, -500};
    case Bottom:
      return {-1200, -900};
    case NextToHost:
      return {-1650, -700};
    case NextToHostRight:
      return {-750, -700};
  }
  throw base::ArgumentOutOfRangeError("screenPos");
}

bool Overlap(const UiRect& a, const UiRect& b, float gap) {
  return a.X < b.X + b.Width + gap && b.X < a.X + a.Width + gap && a.Y < b.Y + b.Height + gap &&
         b.Y < a.Y + a.Height + gap;
}

struct Clearance {
  float besideThings;
  float toTheEdge;
};

// With half the gap, and a pixel less to the edge, or a step aside would never end.
bool IsFree(const UiRect& box, const std::vector<UiRect>& things, Clearance clearance) {
  const float edge = clearance.toTheEdge - 1;
  const bool isOnScreen = box.X >= edge && box.Y >= edge && box.X + box.Width <= ScreenInfo::Width() - edge &&
                          box.Y + box.Height <= ScreenInfo::Height() - edge;
  return isOnScreen && std::ranges::none_of(things, [&](const UiRect& thing) {
           return Overlap(box, thing, clearance.besideThings / 2);
         });
}

// The shortest way to a free place beside the things; none if there is no such place.
std::optional<Vec2> WayAside(const UiRect& box, const std::vector<UiRect>& things, Clearance clearance) {
  if (IsFree(box, things, clearance)) return Vec2();
  const auto [gap, edge] = clearance;
  std::vector<float> across{0, edge - box.X, ScreenInfo::Width() - edge - box.Width - box.X};
  std::vector<float> down{0, edge - box.Y, ScreenInfo::Height() - edge - box.Height - box.Y};
  for (const UiRect& thing : things) {
    across.insert(across.end(), {thing.X - gap - box.Width - box.X, thing.X + thing.Width + gap - box.X});
    down.insert(down.end(), {thing.Y - gap - box.Height - box.Y, thing.Y + thing.Height + gap - box.Y});
  }
  std::optional<Vec2> shortest;
  for (const float x : across) {
    for (const float y : down) {
      const bool isShorter = !shortest || glm::length(Vec2(x, y)) < glm::length(*shortest);
      if (isShorter && IsFree({box.X + x, box.Y + y, box.Width, box.Height}, things, clearance)) shortest = Vec2(x, y);
    }
  }
  return shortest;
}

}  // namespace

TextHint::TextHint(std::string text, ScreenPos screenPos) : text(std::move(text)), screenPos(screenPos) {}

TextHint::~TextHint() {
  Hide();
}

void TextHint::Show(bool showConfirm, bool useReskin) {
  Hide();
  instance = engine_support::InstantiateResource<TutorialTextView>(useReskin ? "ui_tutorial_reskin" : "ui_tutorial");
  instance->Show(text);
  if (showConfirm) instance->ShowConfirm();
  if (!instance->NoAudio)
    TriggerAudioEvent(instance->PopupShownSound, &audio::AudioSettings::DefaultTutorialShownSound);
  engine::UiTransform* box = engine::UiTransform::TryOf(*instance->Owner().Children().at(0));
  if (box) box->SetAnchoredPosition(PlaceOf(screenPos));
}

void TextHint::ShowThatATapCounts(bool counts) {
  if (instance) instance->ShowThatATapCounts(counts);
}

bool TextHint::KeepClearOf(const std::vector<UiRect>& things, float gap) {
  if (!instance) return true;
  engine::UiTransform& place = engine::UiTransform::Of(*instance->Owner().Children().at(0));
  const engine::UiTransform& bubble = engine::UiTransform::Of(*place.Owner().Children().at(0));
  engine_support::ForceLayout(bubble);
  // The bubble is still popping in, so its own rectangle on the screen would be too small.
  const UiRect onScreen = engine_support::GetUiRect(&place);
  const float pixelsPerUnit = onScreen.Width / place.Size().x;
  const Vec2 size = bubble.Size() * pixelsPerUnit;
  const Vec2 corner = onScreen.Center() - size / 2.0f;
  const UiRect box{corner.x, corner.y, size.x, size.y};
  std::optional<Vec2> way;
  // Where there is little room, it stands closer to both.
  for (const float share : {1.0f, 0.5f, 0.2f}) {
    const float scale = share * pixelsPerUnit;
    if (!way) way = WayAside(box, things, {gap * scale, toTheEdge * scale});
  }
  if (way) place.SetAnchoredPosition(place.AnchoredPosition() + Vec2(way->x, -way->y) / pixelsPerUnit);
  return way.has_value();
}

void TextHint::Hide() {
  const engine::Ref<TutorialTextView> view = std::exchange(instance, nullptr);
  if (!view) return;
  if (!view->NoAudio) view->PopupHideSound.Trigger();
  view->HideAndDestroy();
}

}  // namespace ui
