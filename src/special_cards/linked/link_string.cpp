/*
 * Draws a string of thread and beads along a cubic Bezier curve between two ends. Hang stores the
 * ends and moves the node; PointAt works out the curve from the stored ends, for the drawing and
 * for callers alike, so Hang has to come first. Draw places stitches and beads at equal steps of
 * the curve's share, and DrawAt leaves out those too close to an end.
 */
#include "special_cards/linked/link_string.h"

#include <algorithm>

#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/drawing/painter.h"

namespace special_cards {
namespace {

using namespace engine;

// In board units.
constexpr float threadWidth = 0.53f;
constexpr float threadSpacing = 0.13f;
constexpr float beadWidth = 1.25f;
constexpr float beadSpacing = 1.4f;
constexpr float knotRadius = 1.3f;
constexpr float heightOverCards = 0.005f;

// Both control points sink by this share of the length. With level ends 4 apart that is 1, and the
// middle of the curve hangs 0.75 lower in z.
constexpr float sagPerLength = 0.25f;

// Where the string would be at that share, were it taut and never above the given end, and then sagging.
Vec3 ControlPoint(Vec3 from, Vec3 to, float share, const Vec3& nearEnd) {
  Vec3 point = glm::mix(from, to, share);
  // From z 0 up to z 4, straight above, the taut point at 0.25 has z 1. It is cut to 0 and sinks
  // by 1 to -1, so the string leaves its lower end downwards.
  point.z = std::min(point.z, nearEnd.z) - sagPerLength * glm::distance(from, to);
  return point;
}

}  // namespace

DESCRIBE(LinkString) {
  type.From<Renderer>().FIELD(thread).FIELD(paleBead).FIELD(beads);
}
COMPONENT(LinkString);

// The node's height puts the string just over the higher of the two cards.
void LinkString::Hang(End newFirst, End newSecond) {
  first = newFirst;
  second = newSecond;
  // Needs the new ends, so they are stored first.
  Vec3 middle = PointAt(0.5f);
  middle.y = std::max(first.position.y, second.position.y) + heightOverCards;
  Place().SetPosition(middle);
}

Vec3 LinkString::PointAt(float share) const {
  const Vec3 start = first.position;
  const Vec3 end = second.position;
  const float rest = 1 - share;
  return start * (rest * rest * rest) + ControlPoint(start, end, 0.25f, start) * (3 * rest * rest * share) +
         ControlPoint(start, end, 0.75f, end) * (3 * rest * share * share) + end * (share * share * share);
}

void LinkString::Draw(Painter& painter) {
  const float length = glm::distance(first.position, second.position);
  const int stitches = static_cast<int>(length / threadSpacing);
  for (int stitch = 1; stitch < stitches; ++stitch) {
    DrawAt(painter, thread.Get(), static_cast<float>(stitch) / static_cast<float>(stitches), threadWidth);
  }
  // A length of 6 gives 4 gaps and beads at 0.25, 0.5 and 0.75. Below two spacings there is no
  // bead, and at length 0 neither loop runs, so nothing is divided by zero.
  const int gaps = static_cast<int>(length / beadSpacing);
  for (int bead = 1; bead < gaps; ++bead) {
    const float share = static_cast<float>(bead) / static_cast<float>(gaps);
    // The bead at 0.25 gets its colour once the first end's candies reach 0.5; the one in the
    // middle needs a full 1 from either end. The colours repeat along the string, for which beads
    // must not be empty.
    const bool isFilled = 2 * share <= first.candies || 2 * (1 - share) <= second.candies;
    DrawAt(painter, isFilled ? beads[static_cast<size_t>(bead) % beads.size()].Get() : paleBead.Get(), share,
           beadWidth);
  }
}

// The knots at the two ends stay free.
void LinkString::DrawAt(Painter& painter, const Sprite* picture, float share, float width) const {
  const Vec3 at = PointAt(share);
  // A wider picture has to keep further away: thread from about 1.43 on, beads from about 1.61.
  if (std::min(glm::distance(at, first.position), glm::distance(at, second.position)) < knotRadius + width / 4) return;
  const Vec3 right{width / 2, 0, 0};
  const Vec3 up{0, 0, width / 2};
  painter.Quad(picture, {at - right - up, at - right + up, at + right + up, at + right - up}, {.color = color});
}

}  // namespace special_cards
