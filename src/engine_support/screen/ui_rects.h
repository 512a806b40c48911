#pragma once
// Between the rectangles of a canvas and the screen. All need a canvas above the rectangle.

#include <vector>

#include "engine/canvas/ui_transform.h"
#include "engine_support/screen/screen_position.h"

namespace engine {
class Canvas;
}

namespace engine_support {

ScreenPosition GetScreenPosition(const engine::Transform& transform);
// The point of the rectangle's plane that lies under a screen position.
engine::Vec3 ToWorldPositionFor(ScreenPosition screenPosition, const engine::UiTransform& transform);
void MoveTo(engine::UiTransform& transform, ScreenPosition screenPosition);

// All zero for a transform that is absent or destroyed.
UiRect GetUiRect(const engine::Ref<engine::UiTransform>& transform);
UiRect GetUiRectThatEncapsulateAll(const std::vector<engine::Ref<engine::UiTransform>>& transforms);
// No camera for an overlay.
UiRect GetUiRectFromWorldCanvas(const engine::UiTransform& transform, const engine::Camera* camera);
UiRect GetUiRectFromScreenCanvas(const engine::UiTransform& transform, const engine::Canvas& root);
// For a canvas that is centred on the screen.
engine::Vec3 WorldToUiSpace(const engine::Canvas& canvas, engine::Vec3 worldPosition);

// These four are about the size delta, not the size as it is laid out.
inline float GetWidth(const engine::UiTransform& transform) {
  return transform.SizeDelta().x;
}
inline float GetHeight(const engine::UiTransform& transform) {
  return transform.SizeDelta().y;
}
inline void SetWidth(engine::UiTransform& transform, float width) {
  transform.SetSizeDelta({width, GetHeight(transform)});
}
inline void SetHeight(engine::UiTransform& transform, float height) {
  transform.SetSizeDelta({GetWidth(transform), height});
}
// Lays it out inside the call, active or not.
void ForceLayout(const engine::UiTransform& transform);

// Where a transform stands in its parent, to be put back later.
struct TransformData {
  static TransformData From(const engine::Transform& transform);
  void ApplyTo(engine::Transform& transform) const;

  engine::Vec3 LocalPosition{};
  engine::Quat LocalRotation = engine::noRotation;
  engine::Vec3 LocalScale{1};
};

struct UiRectData : TransformData {
  static UiRectData From(const engine::UiTransform& transform);
  void ApplyTo(engine::UiTransform& transform) const;

  engine::Vec2 AnchorMin{};
  engine::Vec2 AnchorMax{};
  engine::Vec2 SizeDelta{};
  engine::Vec2 Pivot{};
};

}  // namespace engine_support
