/*
 * Maps points between world, view and screen, and renders the cameras that have a target.
 * WorldToView and ViewToWorld work from the object's position, its rotation and the height seen at
 * a depth; the screen variants scale by the pixel size. Enabled cameras stand in a shared roll,
 * which All sorts by depth, Main searches and DrawIntoTargets walks in the draw phase.
 */
#include "engine/drawing/camera.h"

#include <algorithm>

#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/drawing/roll.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/stage.h"

namespace engine {
namespace {

void DrawIntoTargets() {
  bool hasDrawn = false;
  for (Camera* camera : Camera::All()) {
    // Without a window nobody looks before a snapshot, which draws for itself; but the camera may be off by then.
    if (camera->Target() && (Artwork::IsShown() || camera->Target()->Seen() == nullptr)) {
      camera->RenderOnce();
      hasDrawn = true;
    }
  }
  if (hasDrawn && !Artwork::IsShown()) {
    Artwork::EndFrame();
  }
}

const PhaseHook drawIntoTargets(Phase::Draw, &DrawIntoTargets, -1);

}  // namespace

COMPONENT(Camera);

DESCRIBE(Camera) {
  type.FIELD(fieldOfView)
      .FIELD(orthographicSize)
      .FIELD(clear)
      .FIELD(depth)
      .FIELD(main)
      .Set<&Camera::SetLayerNames>("layers");
}

Ref<Camera> Camera::Main() {
  const std::vector<Camera*> all = All();
  // Searched in depth order, so of two marked cameras the lower wins, even if it has a target.
  auto found = std::ranges::find_if(all, &Camera::main);
  if (found == all.end()) {
    found = std::ranges::find_if(all, [](const Camera* camera) { return !camera->target; });
  }
  return found == all.end() ? nullptr : *found;
}

std::vector<Camera*> Camera::All() {
  std::vector<Camera*> all = Roll<Camera>::Members();
  // Stable, so cameras of equal depth keep their order in the roll.
  std::ranges::stable_sort(all, {}, &Camera::depth);
  return all;
}

void Camera::OnEnabled() {
  Roll<Camera>::Join(*this);
}

void Camera::OnDisabled() {
  Roll<Camera>::Leave(*this);
}

void Camera::SetLayerNames(std::vector<std::string> names) {
  layers.bits = 0;
  for (const std::string& name : names) {
    layers.bits |= LayerMask::Of({name}).bits;
  }
}

Vec2 Camera::PixelSize() const {
  return target ? target->Size() : Screen::Size();
}

float Camera::Aspect() const {
  return PixelSize().x / PixelSize().y;
}

float Camera::HeightAt(float distance) const {
  // At 60 degrees and a distance of 5 this is about 5.77; an orthographicSize of 2 gives 4 at any
  // distance.
  return 2 * (IsOrthographic() ? orthographicSize : distance * std::tan(Radians(fieldOfView) / 2));
}

Vec3 Camera::Forward() const {
  return Place().Rotation() * Vec3(0, 0, 1);
}

Vec3 Camera::WorldToView(Vec3 point) const {
  const Vec3 seen = Inverse(Place().Rotation()) * (point - Place().Position());
  const Vec2 extent = Vec2(Aspect(), 1) * HeightAt(seen.z);
  // A perspective view has no height at depth 0, so x and y answer 0 there. Behind the camera the
  // height is negative and the point is mirrored, hence the test of z in Sees.
  return {extent.y == 0 ? Vec2(0) : Vec2(seen) / extent + 0.5f, seen.z};
}

Vec3 Camera::ViewToWorld(Vec3 point) const {
  const Vec2 extent = Vec2(Aspect(), 1) * HeightAt(point.z);
  return Place().Position() + Place().Rotation() * Vec3((Vec2(point) - 0.5f) * extent, point.z);
}

Vec3 Camera::WorldToScreen(Vec3 point) const {
  return WorldToView(point) * Vec3(PixelSize(), 1);
}

Vec3 Camera::ScreenToWorld(Vec3 point) const {
  return ViewToWorld(point / Vec3(PixelSize(), 1));
}

Ray Camera::Through(Vec2 screenPoint) const {
  // The difference is the growth of the height per unit of depth: 0 if orthographic, so those rays
  // run parallel. With 90 degrees on 200 x 100 pixels, (200, 50) gives (2, 0).
  const Vec2 slope = (screenPoint / PixelSize() - 0.5f) * Vec2(Aspect(), 1) * (HeightAt(1) - HeightAt(0));
  return {ScreenToWorld({screenPoint, 0}), Place().Rotation() * Normalized(Vec3(slope, 1))};
}

bool Camera::Sees(Vec3 point) const {
  const Vec3 view = WorldToView(point);
  return view.z > 0 && view.x >= 0 && view.x <= 1 && view.y >= 0 && view.y <= 1;
}

Matrix Camera::WorldToScreenMatrix() const {
  const float scale = PixelSize().y / HeightAt(1);
  const Vec4 middle(PixelSize() / 2.0f, 0, 1);
  Matrix projection({scale, 0, 0, 0}, {0, scale, 0, 0}, Vec4(0), Vec4(0));
  // In the third column the middle is multiplied by the depth, which also becomes w; in the
  // fourth, w stays 1.
  projection[IsOrthographic() ? 3 : 2] = middle;
  const Quat back = Inverse(Place().Rotation());
  return projection * Compose(back * -Place().Position(), back, Vec3(1));
}

void Camera::SetTarget(Ref<Sprite> value) {
  target = std::move(value);
}

void Camera::RenderOnce() {
  if (!target) {
    return;
  }
  DrawList drawn = Stage().DrawFor(*this);
  // An equal list is not handed over again, so a still view causes no repaint.
  if (target->Seen() == nullptr || *target->Seen() != drawn) {
    target->Repaint(std::make_shared<const DrawList>(std::move(drawn)));
  }
}

}  // namespace engine
