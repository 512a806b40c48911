#include "ui/controls/fade_component.h"

#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "ui/animation/ui_animations_helper.h"

namespace ui {

DESCRIBE(FadeComponent) {
  type.FIELD(canvasGroup);
}
COMPONENT(FadeComponent);

bool FadeComponent::IsVisible() const {
  return canvasGroup->Alpha() > 0;
}

void FadeComponent::FadeIn(float duration) {
  UiAnimationsHelper::FadeCanvasGroup(*canvasGroup, 0, 1, duration);
}

void FadeComponent::FadeOut(float duration) {
  UiAnimationsHelper::FadeCanvasGroup(*canvasGroup, 1, 0, duration);
}

}  // namespace ui
