#include "engine/widgets/graphic.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"

namespace engine {

COMPONENT(TouchArea);

DESCRIBE(Graphic) {
  type.From<Renderer>().FIELD(touch);
}

Ref<Canvas> Graphic::DrawnOn() const {
  return Owner().Above<Canvas>();
}

std::optional<Rect> Graphic::TouchBox() const {
  return touch && !IsAdditive() ? std::optional(Box()) : std::nullopt;
}

Rect Graphic::Box() const {
  const UiTransform* place = UiTransform::TryOf(Owner());
  return place != nullptr ? place->Box() : Rect();
}

}  // namespace engine
