#pragma once
// Components that keep their object in step with another.

#include <vector>

#include "engine/core/component.h"
#include "engine/math/vectors.h"

namespace engine {
class CanvasGroup;
class UiTransform;
}  // namespace engine

namespace ui {

// Turns its object towards a target, or else towards the main camera.
class Billboard : public engine::Component {
 public:
  static void Describe(base::Describing<Billboard>& type);
  void UpdateAlignment();

 private:
  void OnUpdate(float seconds) override;

  bool updateContinuously = true;
  engine::Vec3 worldUp{0, 1, 0};
  engine::OptionalRef<engine::Transform> lookAtTarget;
};

// The objects are active exactly while the nearest canvas group can be seen.
class ActiveByCanvasAlpha : public engine::Component {
 public:
  static void Describe(base::Describing<ActiveByCanvasAlpha>& type);

 private:
  void OnEnabled() override;
  void OnUpdate(float seconds) override;

  std::vector<engine::Ref<engine::SceneObject>> objects;
  engine::Ref<engine::CanvasGroup> canvasGroup;
};

// Copies a rectangle from its first frame until the two agree; later changes are not followed.
class CopyUiRect : public engine::Component {
 public:
  static void Describe(base::Describing<CopyUiRect>& type);

 private:
  void OnStarted() override;
  base::Routine CopyUntilEqual();

  engine::Ref<engine::UiTransform> source;
  engine::Ref<engine::UiTransform> target;
};

// Names the object that the colliders here stand for.
class ColliderSourceEntiva : public engine::Component {
 public:
  static void Describe(base::Describing<ColliderSourceEntiva>& type);
  engine::Ref<engine::SceneObject> GetSourceEntiva() const { return sourceEntiva; }

 private:
  engine::Ref<engine::SceneObject> sourceEntiva;
};

}  // namespace ui
