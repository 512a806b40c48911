/*
 * Gives popups and other canvases the scene's UI camera and a sorting layer: OnCreated hands both
 * to PopupCanvasController, and Attach lets a canvas fetch them from the first controller found.
 */
#include "ui/ui_camera_controller.h"

#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "ui/popups/popup_canvas_controller.h"

namespace ui {

DESCRIBE(UICameraController) {
  type.FIELD(cam).FIELD(hudCanvas);
}
COMPONENT(UICameraController);

void UICameraController::Attach(engine::Canvas& canvas) {
  const auto controller = engine::SceneObject::FindFirst<UICameraController>();
  if (!controller) return;
  canvas.SetCamera(controller->cam);
  canvas.SetSortingLayer(controller->GetHudSortingLayerID());
}

// Reads the HUD canvas on each call, so nothing stored here can go stale.
std::string UICameraController::GetHudSortingLayerID() const {
  return hudCanvas ? hudCanvas->SortingLayer() : "Default";
}

void UICameraController::OnCreated() {
  PopupCanvasController::SetCamera(cam, GetHudSortingLayerID());
}

}  // namespace ui
