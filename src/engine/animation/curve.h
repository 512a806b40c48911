#pragma once

#include <initializer_list>
#include <vector>

#include "engine/core/object.h"
#include "engine/math/vectors.h"

namespace engine {

// Runs through its (time, value) keys with flat tangents and keeps its end values beyond them.
// In a template: `swing=[0,0 0.5,-10 1,0]`; with `straight` as its last word, straight lines join the keys.
class Curve {
 public:
  static void Describe(base::Describing<Curve>& type);

  Curve() = default;
  Curve(std::initializer_list<Vec2> timesAndValues) : keys(timesAndValues) {}
  Curve(std::vector<Vec2> timesAndValues, bool isStraight) : keys(std::move(timesAndValues)), straight(isStraight) {}

  // Both are 0 without keys.
  float At(float time) const;
  float End() const { return keys.empty() ? 0 : keys.back().x; }
  bool IsEmpty() const { return keys.empty(); }

 private:
  std::vector<Vec2> keys;
  bool straight = false;
};

}  // namespace engine
