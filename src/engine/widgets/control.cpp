#include "engine/widgets/control.h"

#include <glm/common.hpp>

#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"

namespace engine {
namespace {

constexpr float smallestTouchSide = 132;
// For what hangs over a button's edge, such as its price or its count.
constexpr float touchMargin = 20;

}  // namespace

DESCRIBE(Control) {
  type.FIELD(interactable);
}

void Control::SetInteractable(bool value) {
  interactable = value;
  Show();
}

bool Control::IsUsable() const {
  return IsEffective() && interactable && CanvasGroup::AllowInteraction(Owner());
}

std::optional<Rect> Control::TouchBox() const {
  const UiTransform* place = UiTransform::TryOf(Owner());
  if (place == nullptr) {
    return std::nullopt;
  }
  const Rect box = place->Box();
  const Vec2 half = glm::max(box.Size() + 2 * touchMargin, smallestTouchSide) / 2.0f;
  return Rect::Between(box.Center() - half, box.Center() + half);
}

}  // namespace engine
