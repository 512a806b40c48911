#pragma once

// The rules lay a level out in X and Y. On the screen that is the plane of x and z, and y is the height above it.

#include "engine/math/vectors.h"
#include "framework/utilities/small_values.h"

namespace board {

inline framework::Float2 ToFloat2(engine::Vec3 position) {
  return {position.x, position.z};
}

inline engine::Vec2 ToVector2(framework::Float2 position) {
  return {position.X, position.Y};
}

inline engine::Vec3 ToVector3(framework::Float2 position) {
  return {position.X, 0, position.Y};
}

inline engine::Vec3 ToVector3(engine::Vec2 position) {
  return {position.x, 0, position.y};
}

}  // namespace board
