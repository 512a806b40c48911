/*
 * Holds stateless helpers that write a value only if it differs, copy and compare the layout of
 * rectangles, test whether a rectangle can be seen, and merge bounds. CopyFrom and Compare cover
 * the same four properties and have to change together.
 */
#include "ui/helpers/entiva_utils.h"

#include <algorithm>
#include <glm/common.hpp>

#include "base/errors.h"
#include "base/numbers.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/renderer.h"

namespace ui {
namespace {

using namespace engine;

bool AreClose(Vec2 a, Vec2 b) {
  // Compares squared lengths, so the limit is a distance of 0.00001.
  return glm::dot(a - b, a - b) < 1e-10f;
}

bool IsMaskedAway(const UiTransform& rect) {
  // Starts at the parent, so the rectangle's own mask doesn't count. Each mask is tested by
  // itself, and one that the rectangle doesn't touch is enough to hide it; a partial overlap
  // isn't.
  for (Ref<SceneObject> above = rect.Owner().Parent(); above; above = above->Parent()) {
    const UiTransform* frame = UiTransform::TryOf(*above);
    if (frame && above->Get<Mask>() && !frame->ScreenBox().Overlaps(rect.ScreenBox())) return true;
  }
  return false;
}

}  // namespace

void CheckAndSetActive(const Ref<SceneObject>& object, bool isActive) {
  if (object && object->IsActive() != isActive) object->SetActive(isActive);
}

void SetAlpha(Renderer& renderer, float alpha) {
  if (!base::NearlyEqual(renderer.Alpha(), alpha)) renderer.SetAlpha(alpha);
}

void CopyFrom(UiTransform& target, const UiTransform& source) {
  target.SetAnchors(source.AnchorMin(), source.AnchorMax());
  target.SetAnchoredPosition(source.AnchoredPosition());
  target.SetSizeDelta(source.SizeDelta());
}

bool Compare(const UiTransform& target, const UiTransform& source) {
  return AreClose(target.AnchorMin(), source.AnchorMin()) && AreClose(target.AnchorMax(), source.AnchorMax()) &&
         AreClose(target.AnchoredPosition(), source.AnchoredPosition()) &&
         AreClose(target.SizeDelta(), source.SizeDelta());
}

bool IsUIVisibleToCamera(const UiTransform& rect, const Camera& camera) {
  return !IsMaskedAway(rect) && std::ranges::any_of(rect.Corners(), [&](Vec3 corner) { return camera.Sees(corner); });
}

Bounds EncapsulateAll(std::span<const Bounds> all) {
  if (all.empty()) throw base::InvalidOperationError("The passed bounds collection is empty");
  // Starting from empty bounds would pull in the origin: 2 to 3 and 5 to 8 on an axis would give 0
  // to 8 and not 2 to 8.
  Bounds around = all.front();
  for (const Bounds& each : all) around = {glm::min(around.min, each.min), glm::max(around.max, each.max)};
  return around;
}

}  // namespace ui
