#include "ui/hints/text_hint.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>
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
// So much more of one thing may be hidden before the box moves.
constexpr float toleratedShare = 0.25f;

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

// How many of the things the box hides. One that it hides in part, or all but touches, counts in part, and the first
// letters of a word count for more than their share.
float CountHidden(UiRect box, const std::vector<UiRect>& things) {
  constexpr float air = 1.04f;
  box = box.Expand(air);
  float hidden = 0;
  for (const UiRect& thing : things) {
    const float width = std::min(box.X + box.Width, thing.X + thing.Width) - std::max(box.X, thing.X);
    const float height = std::min(box.Y + box.Height, thing.Y + thing.Height) - std::max(box.Y, thing.Y);
    if (width <= 0 || height <= 0) continue;
    hidden += std::sqrt(width * height / std::min(box.Width * box.Height, thing.Width * thing.Height));
  }
  return hidden;
}

// The steps on one axis that may lead to a free place: to the edges of the screen and of the things, and if it matters
// what else is hidden, to anywhere between.
std::vector<float> StepsAlong(float from, float length, float screen, float edge, bool goesAnywhere) {
  std::vector<float> steps{0, edge - from, screen - edge - length - from};
  constexpr int places = 24;
  for (int place = 1; goesAnywhere && place < places; ++place) {
    steps.push_back(steps[1] + (steps[2] - steps[1]) * static_cast<float>(place) / places);
  }
  return steps;
}

// To a free place beside the things; none if there is no such place. The way across the whole screen is worth it for
// one of the others.
std::optional<Vec2> WayAside(const UiRect& box, const std::vector<UiRect>& things, const std::vector<UiRect>& others,
                             Clearance clearance) {
  const bool isFree = IsFree(box, things, clearance);
  const float hidden = CountHidden(box, others);
  if (isFree && hidden <= toleratedShare) return Vec2();
  const auto [gap, edge] = clearance;
  std::vector<float> across = StepsAlong(box.X, box.Width, ScreenInfo::Width(), edge, !others.empty());
  std::vector<float> down = StepsAlong(box.Y, box.Height, ScreenInfo::Height(), edge, !others.empty());
  for (const UiRect& thing : things) {
    across.insert(across.end(), {thing.X - gap - box.Width - box.X, thing.X + thing.Width + gap - box.X});
    down.insert(down.end(), {thing.Y - gap - box.Height - box.Y, thing.Y + thing.Height + gap - box.Y});
  }
  std::optional<Vec2> best = isFree ? std::optional(Vec2()) : std::nullopt;
  float leastCost = isFree ? hidden - toleratedShare : std::numeric_limits<float>::max();
  for (const float x : across) {
    for (const float y : down) {
      const float distance = glm::length(Vec2(x, y)) / ScreenInfo::Width();
      const UiRect moved{box.X + x, box.Y + y, box.Width, box.Height};
      if (distance >= leastCost || !IsFree(moved, things, clearance)) continue;
      const float cost = distance + CountHidden(moved, others);
      if (cost >= leastCost) continue;
      leastCost = cost;
      best = Vec2(x, y);
    }
  }
  return best;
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

bool TextHint::KeepClearOf(const std::vector<UiRect>& things, float gap, const std::vector<UiRect>& others) {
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
    if (!way) way = WayAside(box, things, others, {gap * scale, toTheEdge * scale});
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
