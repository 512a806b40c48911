#include "ui/hints/text_hint.h"

#include <algorithm>
#include <glm/geometric.hpp>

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
using engine_support::TutorialTextView;
using engine_support::UiRect;

// Between the box and what it has made way for, in the units of the canvas.
constexpr float elbowRoom = 70;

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

bool Overlap(const UiRect& a, const UiRect& b) {
  return a.X < b.X + b.Width && b.X < a.X + a.Width && a.Y < b.Y + b.Height && b.Y < a.Y + a.Height;
}

bool IsFree(const UiRect& box, const std::vector<UiRect>& things) {
  const bool isOnScreen = box.X >= 0 && box.Y >= 0 && box.X + box.Width <= engine_support::ScreenInfo::Width() &&
                          box.Y + box.Height <= engine_support::ScreenInfo::Height();
  return isOnScreen && std::ranges::none_of(things, [&box](const UiRect& thing) { return Overlap(box, thing); });
}

// The shortest way to a free place beside one of the things; none if the box need not move, or cannot.
Vec2 WayAside(const UiRect& box, const std::vector<UiRect>& things, float gap) {
  if (IsFree(box, things)) return {};
  std::vector<Vec2> ways;
  for (const UiRect& thing : things) {
    ways.emplace_back(thing.X - gap - box.Width - box.X, 0);
    ways.emplace_back(thing.X + thing.Width + gap - box.X, 0);
    ways.emplace_back(0, thing.Y - gap - box.Height - box.Y);
    ways.emplace_back(0, thing.Y + thing.Height + gap - box.Y);
  }
  std::erase_if(ways, [&](Vec2 way) { return !IsFree({box.X + way.x, box.Y + way.y, box.Width, box.Height}, things); });
  return ways.empty() ? Vec2() : std::ranges::min(ways, {}, [](Vec2 way) { return glm::length(way); });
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

void TextHint::KeepClearOf(const std::vector<UiRect>& things) {
  if (!instance || things.empty()) return;
  engine::UiTransform& place = engine::UiTransform::Of(*instance->Owner().Children().at(0));
  const engine::UiTransform& bubble = engine::UiTransform::Of(*place.Owner().Children().at(0));
  engine_support::ForceLayout(bubble);
  // The bubble is still popping in, so its own rectangle on the screen would be too small.
  const UiRect onScreen = engine_support::GetUiRect(&place);
  const float pixelsPerUnit = onScreen.Width / place.Size().x;
  const Vec2 size = bubble.Size() * pixelsPerUnit;
  const Vec2 corner = onScreen.Center() - size / 2.0f;
  const Vec2 way = WayAside({corner.x, corner.y, size.x, size.y}, things, elbowRoom * pixelsPerUnit);
  place.SetAnchoredPosition(place.AnchoredPosition() + Vec2(way.x, -way.y) / pixelsPerUnit);
}

void TextHint::Hide() {
  const engine::Ref<TutorialTextView> view = std::exchange(instance, nullptr);
  if (!view) return;
  if (!view->NoAudio) view->PopupHideSound.Trigger();
  view->HideAndDestroy();
}

}  // namespace ui
