#pragma once

#include <functional>

#include "engine/core/component.h"
#include "engine/math/vectors.h"

namespace board {

// Jolts a transform about its place. The mat's camera has one.
// Fields: camTransform (its own by default), shakeDuration, shakeAmount, decreaseFactor.
class CameraShake final : public engine::Component {
 public:
  static void Describe(base::Describing<CameraShake>& type);

  // Shakes for that many seconds, and then calls back once.
  void RegisterShakeDurationCompleteCallback(float duration, std::function<void()> callback = {});

  float shakeDuration = 0;
  float shakeAmount = 0.7f;
  float decreaseFactor = 1;

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnUpdate(float seconds) override;

  engine::OptionalRef<engine::Transform> camTransform;
  engine::Vec3 originalPos{};
  std::function<void()> onShakeDurationCompleteEvent;
};

}  // namespace board
