/*
 * Keeps a roll of the virtual cameras that are switched on and steers a real camera towards the
 * best of them. When the choice changes, the brain notes the camera's present pose and mixes from
 * there to the chosen one's current pose. A blend therefore follows a moving target and can start
 * in the middle of another.
 */
#include "engine/drawing/virtual_camera.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/roll.h"

namespace engine {

COMPONENT(VirtualCamera);
COMPONENT(CameraBrain);

DESCRIBE(VirtualCamera) {
  type.FIELD(priority).FIELD(fieldOfView);
}

void VirtualCamera::OnEnabled() {
  Roll<VirtualCamera>::Join(*this);
}

void VirtualCamera::OnDisabled() {
  Roll<VirtualCamera>::Leave(*this);
}

DESCRIBE(CameraBrain) {
  type.FIELD(blendSeconds).FIELD(ease);
}

Ref<VirtualCamera> CameraBrain::Choose() const {
  const Ref<SceneObject> set = Owner().Parent();
  VirtualCamera* best = nullptr;
  for (VirtualCamera* candidate : Roll<VirtualCamera>::Members()) {
    const bool isOwn = !set || candidate->Owner().IsBelow(*set);
    if (isOwn && (best == nullptr || candidate->priority >= best->priority)) {
      best = candidate;
    }
  }
  return best;
}

void CameraBrain::OnLateUpdate(float seconds) {
  const Ref<VirtualCamera> chosen = Choose();
  const Ref<Camera> camera = Get<Camera>();
  if (!chosen || !camera) {
    return;
  }
  if (std::exchange(followed, chosen) != chosen) {
    startPose = Place().WorldPose();
    startFieldOfView = camera->FieldOfView();
    // Starting at the full time makes the share 1 in this same update, with no blend.
    elapsed = std::exchange(hasFollowed, true) ? 0 : blendSeconds;
  }
  if (elapsed < blendSeconds) Rest::Disturb();
  elapsed += seconds;
  // With blendSeconds at 0 the comparison already holds, so nothing is divided by zero.
  const float share = elapsed >= blendSeconds ? 1 : Eased(ease, elapsed / blendSeconds);
  Place().SetPosition(glm::mix(startPose.position, chosen->Place().Position(), share));
  Place().SetRotation(glm::slerp(startPose.rotation, chosen->Place().Rotation(), share));
  camera->SetFieldOfView(glm::mix(startFieldOfView, chosen->fieldOfView, share));
}

}  // namespace engine
