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

  void FadeIn(float duration) { Fade(0, 1, duration); }
  void FadeOut(float duration) { Fade(1, 0, duration); }
  bool IsVisible() const;

 private:
  void Fade(float from, float to, float duration);
  base::Routine Run(float from, float to, float duration);

  engine::Ref<engine::CanvasGroup> canvasGroup;
};

}  // namespace ui
