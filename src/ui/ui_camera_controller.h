#pragma once

#include <string>

#include "engine/core/component.h"

namespace engine {
class Camera;
class Canvas;
}  // namespace engine

namespace ui {

// A scene's camera for screens, which must see the layer "UI". Popups, tooltips and toasts are seen through it.
// Fields: cam, hudCanvas.
class UICameraController : public engine::Component {
 public:
  static void Describe(base::Describing<UICameraController>& type);
  // Puts a canvas before the scene's UI camera, on the sorting layer of the HUD. Without one it stays an overlay.
  static void Attach(engine::Canvas& canvas);

  engine::Ref<engine::Camera> Camera() const { return cam; }
  // "Default" without a HUD canvas.
  std::string GetHudSortingLayerID() const;

 protected:
  void OnCreated() override;

 private:
  engine::Ref<engine::Camera> cam;
  engine::OptionalRef<engine::Canvas> hudCanvas;
};

}  // namespace ui
