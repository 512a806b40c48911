/*
 * Moves a transform to random points around the place it had when the component was enabled, and
 * binds the main camera to a timeline's track. OnUpdate counts the duration down, then puts the
 * transform back and calls whoever registered. The duration is a public field too, so a shake can
 * also begin without a callback.
 */
#include "board/scenery/camera_shake.h"

#include "base/random.h"
#include "engine/animation/timeline.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/core/transform.h"
#include "engine/drawing/camera.h"

namespace board {
namespace {

using namespace engine;

Vec3 RandomPointInUnitSphere() {
  Vec3 point;
  // Draws from the surrounding cube until a point falls inside the sphere, which about 52 in 100
  // do, so two draws are usual.
  do {
    for (int axis = 0; axis < 3; ++axis) point[axis] = base::NextFloat(base::SharedRandom(), -1, 1);
  } while (glm::length(point) > 1);
  return point;
}

}  // namespace

DESCRIBE(CameraShake) {
  type.FIELD(camTransform).FIELD(shakeDuration).FIELD(shakeAmount).FIELD(decreaseFactor);
}
COMPONENT(CameraShake);

void CameraShake::RegisterShakeDurationCompleteCallback(float duration, std::function<void()> callback) {
  shakeDuration = duration;
  // Replaces a callback that is still waiting, which is then not called.
  onShakeDurationCompleteEvent = std::move(callback);
}

void CameraShake::OnCreated() {
  // The other methods use the transform without a check, so it is settled here.
  if (!camTransform) camTransform = &Place();
}

void CameraShake::OnEnabled() {
  originalPos = camTransform->LocalPosition();
}

void CameraShake::OnDisabled() {
  camTransform->SetLocalPosition(originalPos);
}

void CameraShake::OnUpdate(float seconds) {
  if (shakeDuration > 0) {
    Rest::Disturb();
    camTransform->SetLocalPosition(originalPos + RandomPointInUnitSphere() * shakeAmount);
    // With a factor of 2, a duration of 1 is over in half a second.
    shakeDuration -= seconds * decreaseFactor;
    return;
  }
  shakeDuration = 0;
  camTransform->SetLocalPosition(originalPos);
  // Taken out before the call, so that it runs once and may itself register the next shake.
  if (const auto callback = std::exchange(onShakeDurationCompleteEvent, nullptr)) callback();
}

// Hands the mat's camera to the bound track "Camera Shake Track" of a timeline. Field: playableDirector.
class CameraShakeTimelineHelper final : public Component {
 public:
  static void Describe(base::Describing<CameraShakeTimelineHelper>& type);

 private:
  void OnCreated() override { playableDirector->Bind("Camera Shake Track", Camera::Main()); }

  Ref<Timeline> playableDirector;
};

DESCRIBE(CameraShakeTimelineHelper) {
  type.FIELD(playableDirector);
}
COMPONENT(CameraShakeTimelineHelper);

}  // namespace board
