#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/math/vectors.h"

namespace engine {

// A way through points. Places on it are shares of its length, so equal steps are equally long.
class Path {
 public:
  enum class Shape { Straight, Smooth };

  Path() = default;
  explicit Path(const std::vector<Vec3>& points, Shape shape = Shape::Smooth);

  float Length() const { return distances.empty() ? 0 : distances.back(); }
  Vec3 PositionAt(float share) const;
  // Of length 1, or zero on a path without length.
  Vec3 TangentAt(float share) const;

 private:
  void Extend(Vec3 corner);
  size_t SegmentAt(float distance) const;

  std::vector<Vec3> corners;
  std::vector<float> distances;
};

// A smooth path in the x-y plane of its node: `+Spline points=[-400,0 0,120 400,0]`.
class Spline : public Component {
 public:
  static void Describe(base::Describing<Spline>& type);

  void SetPoints(std::vector<Vec2> newPoints);
  float Length() const { return Way().Length(); }
  Vec2 PositionAt(float share) const { return Vec2(Way().PositionAt(share)); }
  Vec2 TangentAt(float share) const { return Vec2(Way().TangentAt(share)); }

 private:
  void OnFieldsChanged() override { path = {}; }
  void OnCheck(Problems& problems) const override;
  const Path& Way() const;

  std::vector<Vec2> points;
  mutable Path path;
};

}  // namespace engine
