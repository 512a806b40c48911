/*
 * Works out where a rectangle lies from its parent's, and turns screen points into points on it.
 * Size, box and anchor point are computed anew on each request by asking up the chain of parents,
 * so a change above needs no notice below. The one remembered value is the size last announced to
 * the layout groups. Hit tests go from a screen point to a ray, and from there to a point in the
 * rectangle's own space.
 */
#include "engine/canvas/ui_transform.h"

#include <glm/common.hpp>

#include "base/errors.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"

namespace engine {
namespace {

// Rays into an overlay start at z = -1000. A plane that lies behind the start of its ray counts as
// missed.
constexpr float overlayEyeDistance = 1000;

// Comparing the exact type is enough because UiTransform is final, and it makes the static cast
// valid.
UiTransform* AsRectangle(Transform* place) {
  return place != nullptr && typeid(*place) == typeid(UiTransform) ? static_cast<UiTransform*>(place) : nullptr;
}

}  // namespace

COMPONENT(UiTransform);

DESCRIBE(UiTransform) {
  type.From<Transform>().FIELD(at).FIELD(size).FIELD(pivot).FIELD(anchorMin).FIELD(anchorMax);
  // These three have no field of their own: they end up in the anchors and `size`.
  type.Set<&UiTransform::SetAnchor>("anchor").Set<&UiTransform::SetFill>("fill").Set<&UiTransform::SetInset>("inset");
}

UiTransform& UiTransform::Of(const SceneObject& object) {
  UiTransform* rectangle = TryOf(object);
  if (rectangle == nullptr) {
    throw base::InvalidCastError(object.Path() + " has no rectangle.");
  }
  return *rectangle;
}

UiTransform* UiTransform::TryOf(const SceneObject& object) {
  return AsRectangle(&object.Place());
}

void UiTransform::SetAnchors(Vec2 min, Vec2 max) {
  anchorMin = min;
  anchorMax = max;
}

// The size is added to the parent's, hence the minus: a margin of 20,10 in a parent of 760 by 160
// gives -40,-20 and so 720 by 140. With the pivot in the middle the margin is equal on opposite
// sides.
void UiTransform::SetInset(Vec2 margin) {
  SetAnchors(Vec2(0), Vec2(1));
  size = -2.0f * margin;
}

void UiTransform::SetFill(bool fills) {
  if (fills) {
    SetInset({});
  } else {
    SetAnchor(Vec2(0.5f));
  }
}

// Compares with the announced size and not with the old one, because field writers change `size`
// directly and only then get here through OnFieldsChanged. An unchanged size marks no group.
void UiTransform::SetSizeDelta(Vec2 value) {
  size = value;
  if (std::exchange(announcedSize, size) != size) {
    LayoutGroup::MarkAround(Owner());
  }
}

void UiTransform::OnFieldsChanged() {
  Transform::OnFieldsChanged();
  SetSizeDelta(size);
}

// In the parent's own space, whose origin is the parent's pivot. A parent with a plain transform,
// or none, counts as a default Rect.
Rect UiTransform::ParentBox() const {
  const UiTransform* parent = AsRectangle(ParentPlace());
  return parent != nullptr ? parent->Box() : Rect();
}

Vec2 UiTransform::Size() const {
  return anchorMin == anchorMax ? size : size + (anchorMax - anchorMin) * ParentBox().Size();
}

// The inverse of Size: 520 between those anchors is stored as 20.
void UiTransform::SetSize(Vec2 value) {
  SetSizeDelta(value - (anchorMax - anchorMin) * ParentBox().Size());
}

Rect UiTransform::Box() const {
  const Vec2 extent = Size();
  return {-pivot.x * extent.x, -pivot.y * extent.y, extent.x, extent.y};
}

// The pivot picks the point between the anchors: with anchors 0 and 1 and a pivot of 0.25, it lies
// a quarter of the way across the parent. When both anchors are equal the pivot drops out.
Vec2 UiTransform::AnchorPoint() const {
  const Rect parent = ParentBox();
  return parent.Min() + parent.Size() * (anchorMin + (anchorMax - anchorMin) * pivot);
}

Vec3 UiTransform::LocalPosition() const {
  return Vec3(AnchorPoint() + at, 0) + position;
}

// x and y go into `at`, so the offset in `position` stays as it is; z has no other place than
// `position`.
void UiTransform::SetLocalPosition(Vec3 value) {
  SetAnchoredPosition(Vec2(value) - AnchorPoint());
  position.z = value.z;
}

std::array<Vec3, 4> UiTransform::Corners() const {
  const Matrix toWorld = WorldMatrix();
  const Vec2 min = Box().Min();
  const Vec2 max = Box().Max();
  const auto corner = [&](float x, float y) { return Vec3(toWorld * Vec4(x, y, 0, 1)); };
  return {corner(min.x, min.y), corner(min.x, max.y), corner(max.x, max.y), corner(max.x, min.y)};
}

Rect UiTransform::ScreenBox() const {
  if (!Exists()) {
    return {};
  }
  const Ref<Canvas> canvas = Owner().Above<Canvas>();
  // An overlay's canvas has no eye, and then world x and y are already screen points.
  const Ref<Camera> camera = canvas ? canvas->Eye() : Camera::Main();
  Vec2 min(INFINITY);
  Vec2 max(-INFINITY);
  for (const Vec3& corner : Corners()) {
    const Vec2 point = camera ? camera->WorldToScreen(corner) : corner;
    min = glm::min(min, point);
    max = glm::max(max, point);
  }
  return Rect::Between(min, max);
}

std::optional<Vec2> UiTransform::LocalPointUnder(Vec2 screenPoint, const Camera* camera) const {
  return PointOnPlane(RayThrough(screenPoint, camera), WorldMatrix());
}

std::optional<Vec3> UiTransform::PointUnder(Vec2 screenPoint, const Camera* camera) const {
  const std::optional<Vec2> local = LocalPointUnder(screenPoint, camera);
  return local ? std::optional(ToWorld(Vec3(*local, 0))) : std::nullopt;
}

// Tested in its own space, so a rotated rectangle is hit by its true outline and not by its
// ScreenBox.
bool UiTransform::Contains(Vec2 screenPoint, const Camera* camera) const {
  const std::optional<Vec2> local = LocalPointUnder(screenPoint, camera);
  return local && Box().Contains(*local);
}

Ray RayThrough(Vec2 screenPoint, const Camera* camera) {
  return camera != nullptr ? camera->Through(screenPoint) : Ray{Vec3(screenPoint, -overlayEyeDistance)};
}

std::optional<Vec2> PointOnPlane(const Ray& ray, const Matrix& localToWorld) {
  const Vec3 right = localToWorld[0];
  const Vec3 up = localToWorld[1];
  const Vec3 normal = glm::cross(right, up);
  const Vec3 offset = ray.origin - Vec3(localToWorld[3]);
  const float approach = glm::dot(normal, ray.direction);
  // At 0 the ray runs along the plane, or the space has no area; above 0 the plane lies behind the
  // ray's origin.
  if (approach == 0 || glm::dot(normal, offset) / approach > 0) {
    return std::nullopt;
  }
  // Solves origin + t * direction = x * right + y * up by triple products, without inverting the
  // matrix. Dividing by `approach` also takes out the scale: with axes of length 2 at the world's
  // origin, a ray along z through 6,4 gives 3,2.
  const Vec3 sweep = glm::cross(ray.direction, offset);
  return Vec2(glm::dot(up, sweep), -glm::dot(right, sweep)) / approach;
}

}  // namespace engine
