#pragma once

#include <string>
#include <string_view>

#include "engine/core/component.h"

namespace engine {
class Camera;
class Canvas;
}  // namespace engine

namespace ui {

// The one canvas that all popups are drawn on. It outlives the scenes.
class PopupCanvasController : public engine::Component {
 public:
  static void Describe(base::Describing<PopupCanvasController>& type);
  // Makes the canvas if there is none yet.
  static void SetCamera(engine::Ref<engine::Camera> camera, std::string_view sortingLayer);

  engine::Ref<engine::Canvas> Canvas() const { return canvas; }
  const std::string& PopupBasePath() const { return popupBasePath; }

 private:
  engine::Ref<engine::Canvas> canvas;
  std::string popupBasePath;
};

}  // namespace ui
