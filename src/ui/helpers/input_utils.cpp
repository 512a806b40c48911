/*
 * Answers questions about touches, the pointer and the selection from the engine's current input,
 * and keeps nothing between calls. The touch functions search the list of touches, whereas the hit
 * and viewport tests go by Input::Position() even while a touch is active. Both hit lookups share
 * one helper and differ only in the canvas they pass.
 */
#include "ui/helpers/input_utils.h"

#include <algorithm>

#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/input/input.h"
#include "engine/input/ui_events.h"
#include "engine/widgets/text_field.h"

namespace ui {
namespace {

using namespace engine;

bool IsActive(const Touch& touch) {
  return touch.phase != Touch::Ended && touch.phase != Touch::Canceled;
}

// GetHitObject passes null to name no canvas. Without hits the result is null, which callers must
// expect.
Ref<SceneObject> TopmostUnderMouse(const Canvas* only) {
  const std::vector<Ref<SceneObject>> hits = UiEvents::HitsAt(Input::Position(), only);
  return hits.empty() ? nullptr : hits.front();
}

}  // namespace

int InputUtils::CountActiveTouches() {
  return static_cast<int>(std::ranges::count_if(Input::Touches(), &IsActive));
}

Vec2 InputUtils::GetTouchPosition() {
  const std::span<const Touch> touches = Input::Touches();
  const auto active = std::ranges::find_if(touches, &IsActive);
  return active != touches.end() ? active->position : Input::Position();
}

// The middle of the screen gives 0.5, 0.5 at each screen size.
Vec2 InputUtils::GetNormalizedTouchPosition() {
  return GetTouchPosition() / Screen::Size();
}

bool InputUtils::IsPointerOverUIObject() {
  return IsPointerOverUIObject(Input::Position());
}

bool InputUtils::IsPointerOverUIObject(Vec2 screenPosition) {
  return UiEvents::IsOver(screenPosition);
}

Ref<SceneObject> InputUtils::GetHitObject() {
  return TopmostUnderMouse(nullptr);
}

Ref<SceneObject> InputUtils::GetHitObjectForCanvas(const Canvas& canvas) {
  return TopmostUnderMouse(&canvas);
}

bool InputUtils::IsPointerInsideSceneViewport(const Camera& camera) {
  return Rect::Between({0, 0}, camera.PixelSize()).Contains(Input::Position());
}

bool InputUtils::IsInputFieldSelected() {
  // There may be no selection, so the reference is tested before Get is called on it.
  const Ref<SceneObject> selected = UiEvents::Selected();
  return UiEvents::IsOn() && selected && selected->Get<TextField>();
}

}  // namespace ui
