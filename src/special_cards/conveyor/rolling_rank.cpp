#include "special_cards/conveyor/rolling_rank.h"

#include <algorithm>

#include "engine/core/registry.h"
#include "engine/drawing/painter.h"

namespace special_cards {
namespace {

using namespace engine;

constexpr Vec2 faceSize{200, 280};
// From the face's lower left corner.
constexpr engine::Rect window{9, 156, 113, 110};

// The face is moved up by `rise`, and what of its rank is then inside the window is drawn.
void DrawRank(Painter& painter, const Sprite* face, float rise) {
  const float bottom = window.y + std::max(0.0f, -rise);
  const float height = window.height - std::abs(rise);
  if (height <= 0) return;
  const engine::Rect part{window.x / faceSize.x, bottom / faceSize.y, window.width / faceSize.x, height / faceSize.y};
  painter.Picture(face, {-faceSize.x / 2, rise - faceSize.y / 2, faceSize.x, faceSize.y}, {.part = part});
}

}  // namespace

COMPONENT(RollingRank);

void RollingRank::Show(Ref<Sprite> upperFace, Ref<Sprite> lowerFace, float offset) {
  upper = std::move(upperFace);
  lower = std::move(lowerFace);
  verticalOffset = offset;
}

void RollingRank::Draw(Painter& painter) {
  if (!upper || !Face(painter)) return;
  DrawRank(painter, upper.Get(), verticalOffset * window.height);
  DrawRank(painter, lower.Get(), (verticalOffset - 1) * window.height);
}

}  // namespace special_cards
