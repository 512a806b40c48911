#pragma once

#include <vector>

#include "engine/core/transform.h"

namespace engine {
class Camera;
}

namespace areas {

// The virtual cameras of one postcard. They stand beside its dummy, the camera that marks the home pose, and go with
// it. The one that was handed out last is followed.
class VirtualCameraPool {
 public:
  explicit VirtualCameraPool(engine::Ref<engine::Camera> dummy) : dummy(std::move(dummy)) {}

  // It drifts by `inertia` at each `UpdateAllCameras`.
  engine::Ref<engine::SceneObject> GetCamera(engine::Vec3 position, engine::Quat rotation, engine::Vec3 inertia);
  engine::Ref<engine::SceneObject> GetDefaultCamera();
  void ReturnAllCameras();
  void UpdateAllCameras();

 private:
  struct Pooled {
    engine::Ref<engine::SceneObject> camera;
    engine::Vec3 inertia{};
  };

  Pooled& FreeCamera();

  engine::Ref<engine::Camera> dummy;
  std::vector<Pooled> cameras;
};

}  // namespace areas
