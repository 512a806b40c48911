#pragma once

#include "engine/core/component.h"

namespace engine {
class CanvasGroup;
}

namespace ui {

// Fades a canvas group. A new fade takes the place of one that is under way.
class FadeComponent : public engine::Component {
 public:
  static void Describe(base::Describing<FadeComponent>& type);

  void FadeIn(float duration);
  void FadeOut(float duration);
  bool IsVisible() const;

 private:
  engine::Ref<engine::CanvasGroup> canvasGroup;
};

}  // namespace ui
