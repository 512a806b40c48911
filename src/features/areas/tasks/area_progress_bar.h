#pragma once

#include "engine/core/component.h"

namespace engine {
class Label;
class Slider;
}  // namespace engine

namespace areas {

// A bar with "3 / 7" on it, which gives way to `completedObject` when it is full. No screen has one at present.
class AreaProgressBar final : public engine::Component {
 public:
  static void Describe(base::Describing<AreaProgressBar>& type);

  void SetProgress(int32_t completedTasks, int32_t totalTasks);
  void Hide();

 private:
  void ShowBar(bool isShown);

  engine::Ref<engine::Slider> slider;
  engine::Ref<engine::SceneObject> sliderFill;
  engine::Ref<engine::SceneObject> completedObject;
  engine::Ref<engine::Label> progressText;
};

}  // namespace areas
