#pragma once

#include <string_view>

#include "engine/core/scene_object.h"
#include "engine/math/vectors.h"

namespace engine {

// A player's hand for tests. Everything goes through the input queue, and each call runs the frames that it needs.
struct Finger {
  // The middle of a rectangle, or the place of any other object under the main camera.
  static Vec2 PointOn(const SceneObject& object);

  static void Press(Vec2 screenPoint);
  static void MoveTo(Vec2 screenPoint);
  static void Release();
  static void Tap(Vec2 screenPoint);
  // Whatever lies over the object gets the tap instead.
  static void Tap(const SceneObject& object) { Tap(PointOn(object)); }
  static void Drag(Vec2 from, Vec2 to, int frames = 10);
  static void Type(std::string_view text);
  static void HitKey(std::string_view key);
};

}  // namespace engine
