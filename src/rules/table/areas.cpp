/*
 * Tests whether turned rectangles overlap or contain one another by comparing their shadows on the
 * directions of their sides. GetCorners supplies the corners, HoldsOnAxesOf derives two axes from
 * the first rectangle and projects both onto them, and the caller's test compares the resulting
 * ranges.
 */
#include "rules/table/areas.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace rules {

namespace {

using framework::Float2;
using Corners = std::array<Float2, 4>;

struct Projection {
  // The range starts inside out, so the first corner sets both ends.
  float min = std::numeric_limits<float>::max();
  float max = std::numeric_limits<float>::lowest();
};

Projection ProjectOntoAxis(const Corners& corners, Float2 axis) {
  Projection projection;
  for (const Float2 corner : corners) {
    const float along = corner.X * axis.X + corner.Y * axis.Y;
    projection = {std::min(projection.min, along), std::max(projection.max, along)};
  }
  return projection;
}

Float2 DirectionBetween(Float2 from, Float2 to) {
  const Float2 way{to.X - from.X, to.Y - from.Y};
  const float length = std::sqrt(way.X * way.X + way.Y * way.Y);
  // A side of no length gives a zero axis, on which both shadows are 0 to 0 and either test
  // passes, so that axis rules nothing out.
  return length > 0 ? Float2{way.X / length, way.Y / length} : Float2{};
}

// Whether the projections of both onto each axis of the first pass the test.
bool HoldsOnAxesOf(const Corners& first, const Corners& second, bool (*test)(Projection, Projection)) {
  // This relies on the corner order of GetCorners: 0 to 1 runs along the width and 0 to 3 along
  // the height.
  const Float2 axes[] = {DirectionBetween(first[0], first[1]), DirectionBetween(first[0], first[3])};
  return std::ranges::all_of(
      axes, [&](Float2 axis) { return test(ProjectOntoAxis(first, axis), ProjectOntoAxis(second, axis)); });
}

}  // namespace

Corners RotatedRect::GetCorners() const {
  const float radians = framework::Angle2D::FromDegrees(Rotation).angleInRadians;
  const float cos = std::cos(radians);
  const float sin = std::sin(radians);
  const auto place = [&](float x, float y) {
    return Float2{Center.X + x * cos - y * sin, Center.Y + x * sin + y * cos};
  };
  const float x = Width / 2;
  const float y = Height / 2;
  // Unturned around (0, 0), a width of 4 and a height of 2 give (-2, -1), (2, -1), (2, 1) and (-2,
  // 1).
  return {place(-x, -y), place(x, -y), place(x, y), place(-x, y)};
}

bool RotatedRect::Overlaps(const RotatedRect& other) const {
  // Touching counts as overlap: 0 to 2 and 2 to 5 meet.
  const auto meet = [](Projection a, Projection b) { return a.max >= b.min && b.max >= a.min; };
  const Corners own = GetCorners();
  const Corners others = other.GetCorners();
  // Both sets of axes are needed, because a gap between turned rectangles may show on the sides of
  // only one of them.
  return HoldsOnAxesOf(own, others, meet) && HoldsOnAxesOf(others, own, meet);
}

bool RotatedRect::Contains(const RotatedRect& inner) const {
  // The outer rectangle's axes are enough, as its own sides are the only limits. An inner one that
  // touches the edge still counts as contained.
  return HoldsOnAxesOf(GetCorners(), inner.GetCorners(),
                       [](Projection a, Projection b) { return b.min >= a.min && b.max <= a.max; });
}

}  // namespace rules
