#pragma once

#include "engine/core/component.h"

namespace engine {
class Canvas;
class UiTransform;
}  // namespace engine

namespace ui {

// A canvas that puts itself before the scene's UI camera.
class SceneCanvas : public engine::Component {
 public:
  static void Describe(base::Describing<SceneCanvas>& type);

  engine::Ref<engine::Canvas> Canvas() const { return canvas; }
  engine::UiTransform& UiRect() const;

 protected:
  void OnCreated() override;

 private:
  engine::Ref<engine::Canvas> canvas;
};

class ToolTipCanvas final : public SceneCanvas {};
class ToastNotificationCanvas final : public SceneCanvas {};

}  // namespace ui
