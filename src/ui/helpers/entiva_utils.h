#pragma once
// Small questions about scene objects and rectangles, and small changes to them.

#include <span>

#include "engine/core/scene_object.h"
#include "engine/math/vectors.h"

namespace engine {
class Camera;
class Renderer;
class UiTransform;
}  // namespace engine

namespace ui {

// An object that is missing, or already as wanted, is left alone.
void CheckAndSetActive(const engine::Ref<engine::SceneObject>& object, bool isActive);
void SetAlpha(engine::Renderer& renderer, float alpha);

// Anchors, anchored position and size delta.
void CopyFrom(engine::UiTransform& target, const engine::UiTransform& source);
bool Compare(const engine::UiTransform& target, const engine::UiTransform& source);

// Whether one of its corners is in the camera's view and no mask hides all of it.
bool IsUIVisibleToCamera(const engine::UiTransform& rect, const engine::Camera& camera);

struct Bounds {
  engine::Vec3 min{};
  engine::Vec3 max{};
};
// An invalid-operation error without any.
Bounds EncapsulateAll(std::span<const Bounds> all);

}  // namespace ui
