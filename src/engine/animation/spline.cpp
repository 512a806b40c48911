/*
 * Turns points into a chain of short straight segments with running distances, so that a share of
 * the length gives an evenly paced position or direction. A Path is built once from its points; a
 * Spline keeps one for its 2D points and rebuilds it after they change.
 */
#include "engine/animation/spline.h"

#include <algorithm>

#include "engine/core/registry.h"

namespace engine {
namespace {

constexpr int cornersPerBend = 24;

// From `from` to `to`, leaving and arriving parallel to the line between each point's neighbours.
Vec3 OnBend(Vec3 before, Vec3 from, Vec3 to, Vec3 after, float t) {
  const Vec3 leaving = Normalized(to - before) * glm::distance(from, to);
  const Vec3 arriving = Normalized(after - from) * glm::distance(from, to);
  // At 0 this gives from and at 1 it gives to, as the tangent term vanishes at both.
  return LerpUnclamped(from, to, t * t * (3 - 2 * t)) + (leaving * (1 - t) - arriving * t) * t * (1 - t);
}

}  // namespace

Path::Path(const std::vector<Vec3>& points, Shape shape) {
  for (size_t i = 0; i < points.size(); ++i) {
    Extend(points[i]);
    if (shape == Shape::Straight || i + 1 == points.size()) continue;
    // The first and last points stand in for their own missing neighbours.
    const Vec3 before = points[i == 0 ? 0 : i - 1];
    const Vec3 after = points[std::min(i + 2, points.size() - 1)];
    // Starts at 1 because the points themselves are added above: three points give up to 3 + 2 *
    // 23 = 49 corners.
    for (int step = 1; step < cornersPerBend; ++step) {
      Extend(OnBend(before, points[i], points[i + 1], after, static_cast<float>(step) / cornersPerBend));
    }
  }
}

void Path::Extend(Vec3 corner) {
  // Skipping repeated corners leaves no segment between equal points, which would have no
  // direction.
  if (!corners.empty() && corners.back() == corner) return;
  distances.push_back(corners.empty() ? 0 : Length() + glm::distance(corners.back(), corner));
  corners.push_back(corner);
}

size_t Path::SegmentAt(float distance) const {
  // Needs at least two corners. With distances 0, 3 and 7, a distance of 5 gives segment 1, and so
  // does 7 or more, because the last entry is left out of the search.
  const auto end = std::upper_bound(distances.begin() + 1, distances.end() - 1, distance);
  return static_cast<size_t>(end - distances.begin()) - 1;
}

Vec3 Path::PositionAt(float share) const {
  if (corners.empty()) return {};
  if (corners.size() == 1 || share >= 1) return corners.back();
  const float distance = share * Length();
  const size_t i = SegmentAt(distance);
  return Lerp(corners[i], corners[i + 1], InverseLerp(distances[i], distances[i + 1], distance));
}

Vec3 Path::TangentAt(float share) const {
  if (corners.size() < 2) return {};
  const size_t i = SegmentAt(share * Length());
  return Normalized(corners[i + 1] - corners[i]);
}

void Spline::Describe(base::Describing<Spline>& type) {
  type.Add<&Spline::points>("points");
}
COMPONENT(Spline);

void Spline::SetPoints(std::vector<Vec2> newPoints) {
  points = std::move(newPoints);
  path = {};
}

void Spline::OnCheck(Problems& problems) const {
  if (points.size() < 2) problems.push_back("a spline needs at least two points");
}

const Path& Spline::Way() const {
  // A length of 0 means not built yet; fewer than two distinct points are therefore built again at
  // each call.
  if (path.Length() == 0) {
    std::vector<Vec3> inSpace;
    for (const Vec2 point : points) inSpace.emplace_back(point, 0);
    path = Path(inSpace);
  }
  return path;
}

}  // namespace engine
