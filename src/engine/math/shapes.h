#pragma once

#include "engine/math/vectors.h"

namespace engine {

// (x, y) is the corner with the smallest coordinates.
struct Rect {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;

  static Rect Between(Vec2 min, Vec2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {x + width, y + height}; }
  Vec2 Size() const { return {width, height}; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }

  bool Contains(Vec2 point) const {
    return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
  }
  bool Overlaps(const Rect& other) const {
    return other.Max().x > x && other.x < Max().x && other.Max().y > y && other.y < Max().y;
  }
  bool operator==(const Rect&) const = default;
};

struct Ray {
  Vec3 origin{};
  Vec3 direction{0, 0, 1};

  Vec3 At(float distance) const { return origin + direction * distance; }
};

}  // namespace engine
