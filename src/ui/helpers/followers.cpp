/*
 * Turns, switches or sizes objects after something else by looking at it frame by frame. The
 * billboard and the alpha switch work from OnUpdate, while the rectangle copy runs as a routine
 * that ends by itself. The collider's source only holds a reference for others to read.
 */
#include "ui/helpers/followers.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "ui/helpers/entiva_utils.h"

namespace ui {

using namespace engine;

DESCRIBE(Billboard) {
  type.FIELD(updateContinuously).FIELD(worldUp).FIELD(lookAtTarget);
}
COMPONENT(Billboard);

void Billboard::UpdateAlignment() {
  if (!lookAtTarget && Camera::Main()) lookAtTarget = Ref(&Camera::Main()->Place());
  if (lookAtTarget) Place().SetRotation(LookRotation(lookAtTarget->Position() - Place().Position(), worldUp));
}

// Without updateContinuously it disables itself after one update, so it has to be enabled again
// for another turn.
void Billboard::OnUpdate(float /*seconds*/) {
  UpdateAlignment();
  if (!updateContinuously) SetEnabled(false);
}

DESCRIBE(ActiveByCanvasAlpha) {
  type.FIELD(objects);
}
COMPONENT(ActiveByCanvasAlpha);

void ActiveByCanvasAlpha::OnEnabled() {
  canvasGroup = Owner().Above<CanvasGroup>();
}

void ActiveByCanvasAlpha::OnUpdate(float /*seconds*/) {
  if (!canvasGroup) return;
  for (const Ref<SceneObject>& object : objects) CheckAndSetActive(object, canvasGroup->Alpha() > 0);
}

DESCRIBE(CopyUiRect) {
  type.FIELD(source).FIELD(target);
}
COMPONENT(CopyUiRect);

void CopyUiRect::OnStarted() {
  Start(CopyUntilEqual());
}

base::Routine CopyUiRect::CopyUntilEqual() {
  // The test comes before the copy, so equal rectangles are left alone, and it is repeated a frame
  // later, so a copy that did not hold is made again.
  while (target && source && !Compare(*target, *source)) {
    CopyFrom(*target, *source);
    co_yield base::nextFrame;
  }
}

DESCRIBE(ColliderSourceEntiva) {
  type.FIELD(sourceEntiva);
}
COMPONENT(ColliderSourceEntiva);

}  // namespace ui
