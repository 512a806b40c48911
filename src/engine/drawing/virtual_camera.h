#pragma once

#include "engine/animation/easing.h"
#include "engine/core/transform.h"

namespace engine {

// A place from which a camera may look. It draws nothing itself. Fields: priority, fieldOfView.
class VirtualCamera : public Component {
 public:
  static void Describe(base::Describing<VirtualCamera>& type);

  int priority = 1;
  float fieldOfView = 60;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};

// Makes the camera on its node follow the effective virtual camera of the highest priority, and among equals the one
// that was switched on last. It heeds only those below its node's parent, and stays where it is while there is none.
// It jumps to the first, and blends from each to the next. Fields: blendSeconds, ease.
class CameraBrain : public Component {
 public:
  static void Describe(base::Describing<CameraBrain>& type);

 protected:
  void OnLateUpdate(float seconds) override;

 private:
  Ref<VirtualCamera> Choose() const;

  float blendSeconds = 1;
  Easing ease = Easing::InOutSine;

  Ref<VirtualCamera> followed;
  bool hasFollowed = false;
  Transform::Pose startPose;
  float startFieldOfView = 0;
  float elapsed = 0;
};

}  // namespace engine
