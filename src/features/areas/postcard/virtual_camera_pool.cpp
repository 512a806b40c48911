/*
 * Hands out virtual cameras and reuses the inactive ones, making a new one only when all are in
 * use. A camera counts as taken while its object is active, so ReturnAllCameras frees them simply
 * by deactivating them. Handing one out does not release those before it.
 */
#include "features/areas/postcard/virtual_camera_pool.h"

#include <algorithm>

#include "engine/drawing/camera.h"
#include "engine/drawing/virtual_camera.h"

namespace areas {

using engine::Ref;
using engine::SceneObject;

// The reference points into the vector, so it holds only until the next camera is added.
VirtualCameraPool::Pooled& VirtualCameraPool::FreeCamera() {
  const auto free = std::ranges::find_if(cameras, [](const Pooled& each) { return !each.camera->IsActive(); });
  if (free != cameras.end()) return *free;
  const Ref<SceneObject> camera = SceneObject::Create("VirtualCamera", dummy->Owner().Parent());
  // The field of view is read from the dummy once, at creation, and is not refreshed on reuse.
  camera->Add<engine::VirtualCamera>()->fieldOfView = dummy->FieldOfView();
  return cameras.emplace_back(Pooled{camera});
}

Ref<SceneObject> VirtualCameraPool::GetCamera(engine::Vec3 position, engine::Quat rotation, engine::Vec3 inertia) {
  Pooled& pooled = FreeCamera();
  pooled.inertia = inertia;
  pooled.camera->Place().SetPosition(position);
  pooled.camera->Place().SetRotation(rotation);
  // Activated after the pose is set, so a reused camera does not come on in its old place.
  pooled.camera->SetActive(true);
  return pooled.camera;
}

Ref<SceneObject> VirtualCameraPool::GetDefaultCamera() {
  return GetCamera(dummy->Place().Position(), dummy->Place().Rotation(), {});
}

void VirtualCameraPool::ReturnAllCameras() {
  for (const Pooled& pooled : cameras) pooled.camera->SetActive(false);
}

void VirtualCameraPool::UpdateAllCameras() {
  for (const auto& [camera, inertia] : cameras) {
    // The inertia is added per call, without regard to elapsed time: 0.001 moves a camera by 0.06
    // in 60 calls.
    if (camera->IsActive()) camera->Place().SetPosition(camera->Place().Position() + inertia);
  }
}

}  // namespace areas
