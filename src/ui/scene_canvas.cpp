/*
 * Hands a canvas to the UI camera controller when its component is created, so the `canvas` field
 * must be set by then.
 */
#include "ui/scene_canvas.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "ui/ui_camera_controller.h"

namespace ui {

DESCRIBE(SceneCanvas) {
  type.FIELD(canvas);
}
COMPONENT(ToolTipCanvas);
COMPONENT(ToastNotificationCanvas);

engine::UiTransform& SceneCanvas::UiRect() const {
  return engine::UiTransform::Of(*this);
}

void SceneCanvas::OnCreated() {
  UICameraController::Attach(*canvas);
}

}  // namespace ui
