#include "ui/controls/fade_component.h"

#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"

namespace ui {

DESCRIBE(FadeComponent) {
  type.FIELD(canvasGroup);
}
COMPONENT(FadeComponent);

bool FadeComponent::IsVisible() const {
  return canvasGroup->Alpha() > 0;
}

void FadeComponent::Fade(float from, float to, float duration) {
  StopAll();
  if (Owner().IsActiveInTree()) {
    Start(Run(from, to, duration));
  } else {
    canvasGroup->SetAlpha(to);
  }
}

base::Routine FadeComponent::Run(float from, float to, float duration) {
  for (float passed = 0; passed < duration; passed += engine::Time::Delta()) {
    canvasGroup->SetAlpha(engine::Lerp(from, to, passed / duration));
    co_yield base::nextFrame;
  }
  canvasGroup->SetAlpha(to);
}

}  // namespace ui
