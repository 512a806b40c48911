#pragma once

#include "engine/core/scene_object.h"
#include "engine/math/vectors.h"

namespace engine {
class Camera;
class Canvas;
}  // namespace engine

namespace ui {

// While UI events are off, nothing is hit and nothing is selected.
struct InputUtils {
  // Touches that have ended or were cancelled don't count.
  static int CountActiveTouches();
  // Of the first active touch, else of the mouse.
  static engine::Vec2 GetTouchPosition();
  static engine::Vec2 GetNormalizedTouchPosition();

  static bool IsPointerOverUIObject();
  static bool IsPointerOverUIObject(engine::Vec2 screenPosition);
  // The topmost under the mouse.
  static engine::Ref<engine::SceneObject> GetHitObject();
  static engine::Ref<engine::SceneObject> GetHitObjectForCanvas(const engine::Canvas& canvas);
  static bool IsPointerInsideSceneViewport(const engine::Camera& camera);
  static bool IsInputFieldSelected();
};

}  // namespace ui
