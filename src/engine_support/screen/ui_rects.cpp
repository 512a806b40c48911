/*
 * Converts between transforms on a canvas and screen pixels, and saves and restores layouts. The
 * canvas above a transform supplies the camera, and Project brings each world point to the screen
 * with Y flipped downwards. Rectangles come from projected corners gathered in a UiRectCalculator.
 * The two data structs copy a transform's settings out with From and back with ApplyTo.
 */
#include "engine_support/screen/ui_rects.h"

#include "base/errors.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"

namespace engine_support {
namespace {

// Null is a valid answer and means that the canvas has no camera; a missing canvas throws instead.
const engine::Camera* CameraOf(const engine::Transform& transform) {
  const auto canvas = transform.Owner().Above<engine::Canvas>();
  if (!canvas) throw base::InvalidOperationError(transform.Owner().Path() + " is on no canvas.");
  return canvas->Eye().Get();
}

ScreenPosition Project(engine::Vec3 point, const engine::Camera* camera) {
  // With no camera the world point already counts as engine screen pixels, and only Y is flipped.
  return ScreenPosition::FromEnginePoint(camera ? camera->WorldToScreen(point) : point);
}

}  // namespace

ScreenPosition GetScreenPosition(const engine::Transform& transform) {
  return Project(transform.Position(), CameraOf(transform));
}

engine::Vec3 ToWorldPositionFor(ScreenPosition screenPosition, const engine::UiTransform& transform) {
  const auto point = transform.PointUnder(screenPosition.ToEnginePoint(), CameraOf(transform));
  if (!point) throw base::Error("Camera does not look at rect");
  return *point;
}

void MoveTo(engine::UiTransform& transform, ScreenPosition screenPosition) {
  // The target lies in the rectangle's own plane, so the move slides it within that plane.
  transform.SetPosition(ToWorldPositionFor(screenPosition, transform));
}

UiRect GetUiRect(const engine::Ref<engine::UiTransform>& transform) {
  return transform ? GetUiRectFromWorldCanvas(*transform, CameraOf(*transform)) : UiRect{};
}

UiRect GetUiRectThatEncapsulateAll(const std::vector<engine::Ref<engine::UiTransform>>& transforms) {
  UiRectCalculator bounds;
  for (const auto& transform : transforms) bounds.Encapsulate(GetUiRect(transform));
  // An empty list throws here, since nothing was encapsulated.
  return bounds.ToRect();
}

UiRect GetUiRectFromWorldCanvas(const engine::UiTransform& transform, const engine::Camera* camera) {
  const auto corners = transform.Corners();
  UiRectCalculator bounds;
  // Two opposite corners are enough while the rectangle stands upright on the screen. The
  // calculator sorts out which is the smaller, so the flipped Y does no harm.
  bounds.Encapsulate(Project(corners[0], camera));
  bounds.Encapsulate(Project(corners[2], camera));
  return bounds.ToRect();
}

UiRect GetUiRectFromScreenCanvas(const engine::UiTransform& transform, const engine::Canvas& root) {
  UiRectCalculator bounds;
  // All corners are taken, so a rectangle that is turned within the canvas is still enclosed.
  for (const engine::Vec3 corner : transform.Corners()) bounds.Encapsulate(engine::Vec2(WorldToUiSpace(root, corner)));
  return bounds.ToRect();
}

engine::Vec3 WorldToUiSpace(const engine::Canvas& canvas, engine::Vec3 worldPosition) {
  // Scaling the local point gives pixels from the canvas centre. On a screen of 800 by 600 with
  // scale 2, local (50, 100) is offset by (100, 200) and lands at (500, 100).
  const engine::Vec3 offset = canvas.Place().ToLocal(worldPosition) * canvas.Place().TotalScale();
  return {ScreenInfo::Width() / 2 + offset.x, ScreenInfo::Height() / 2 - offset.y, offset.z};
}

void ForceLayout(const engine::UiTransform& transform) {
  engine::LayoutGroup::RebuildBelow(transform.Owner());
}

TransformData TransformData::From(const engine::Transform& transform) {
  return {transform.LocalPosition(), transform.LocalRotation(), transform.LocalScale()};
}

void TransformData::ApplyTo(engine::Transform& transform) const {
  transform.SetLocalPosition(LocalPosition);
  transform.SetLocalRotation(LocalRotation);
  transform.SetLocalScale(LocalScale);
}

UiRectData UiRectData::From(const engine::UiTransform& transform) {
  return {TransformData::From(transform), transform.AnchorMin(), transform.AnchorMax(), transform.SizeDelta(),
          transform.Pivot()};
}

// Hides the base ApplyTo rather than overriding it: called through a TransformData, only the local
// position, rotation and scale are restored.
void UiRectData::ApplyTo(engine::UiTransform& transform) const {
  transform.SetAnchors(AnchorMin, AnchorMax);
  transform.SetSizeDelta(SizeDelta);
  transform.SetPivot(Pivot);
  // Last, because anchors and pivot move a rectangle.
  TransformData::ApplyTo(transform);
}

}  // namespace engine_support
