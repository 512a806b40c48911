#pragma once

#include <array>
#include <optional>

#include "engine/core/transform.h"
#include "engine/math/shapes.h"

namespace engine {

class Camera;

// A rectangle that hangs in its parent's: y is up, and anchors and pivot run from 0,0 at the lower
// left to 1,1. By default it is a point in its parent's middle. Fields:
//   at=0,90  size=760,160  pivot=0,1   anchor=0,1 (both anchors)   anchorMin=  anchorMax=
//   fill (as large as the parent)      inset=20,10 (fills it but for a margin)
// Between anchors that differ, `size` is added to their distance. `position` is an offset on top of
// `at`, so a clip can move what a layout has placed.
class UiTransform final : public Transform {
 public:
  static void Describe(base::Describing<UiTransform>& type);
  // Throws an invalid-cast error if the object has a plain transform.
  static UiTransform& Of(const SceneObject& object);
  static UiTransform& Of(const Component& component) { return Of(component.Owner()); }
  static UiTransform* TryOf(const SceneObject& object);

  Vec2 AnchorMin() const { return anchorMin; }
  Vec2 AnchorMax() const { return anchorMax; }
  void SetAnchors(Vec2 min, Vec2 max);
  void SetAnchor(Vec2 both) { SetAnchors(both, both); }
  void SetInset(Vec2 margin);
  Vec2 Pivot() const { return pivot; }
  void SetPivot(Vec2 value) { pivot = value; }
  Vec2 AnchoredPosition() const { return at + Vec2(position); }
  void SetAnchoredPosition(Vec2 value) { at = value - Vec2(position); }
  // The field `position`: how far it stands off the place that a layout gave it.
  Vec2 Offset() const { return position; }
  void SetOffset(Vec2 value) { position = Vec3(value, position.z); }
  Vec2 SizeDelta() const { return size; }
  void SetSizeDelta(Vec2 value);

  // As it is laid out.
  Vec2 Size() const;
  void SetSize(Vec2 value);
  // In its own space, whose origin is the pivot.
  Rect Box() const;
  // In the world, from the lower left one clockwise.
  std::array<Vec3, 4> Corners() const;
  // The upright box around it, through the camera of its canvas.
  Rect ScreenBox() const;

  // These three take no camera for an overlay. The world point on its plane, if the eye meets it.
  std::optional<Vec3> PointUnder(Vec2 screenPoint, const Camera* camera) const;
  std::optional<Vec2> LocalPointUnder(Vec2 screenPoint, const Camera* camera) const;
  bool Contains(Vec2 screenPoint, const Camera* camera) const;

  Vec3 LocalPosition() const override;
  void SetLocalPosition(Vec3 value) override;

 protected:
  void OnFieldsChanged() override;

 private:
  friend class LayoutGroup;

  void SetFill(bool fills);
  Rect ParentBox() const;
  Vec2 AnchorPoint() const;

  Vec2 at{};
  Vec2 size{};
  Vec2 pivot{0.5f};
  Vec2 anchorMin{0.5f};
  Vec2 anchorMax{0.5f};
  Vec2 announcedSize{};
};

// From the eye through a screen point; straight into an overlay without a camera.
Ray RayThrough(Vec2 screenPoint, const Camera* camera);
// Where a ray meets the x-y plane of a local space, in that space.
std::optional<Vec2> PointOnPlane(const Ray& ray, const Matrix& localToWorld);

}  // namespace engine
