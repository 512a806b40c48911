#pragma once

#include <vector>

#include "engine/animation/curve.h"
#include "features/areas/postcard/postcard_parts.h"
#include "features/areas/postcard/virtual_camera_pool.h"

namespace engine {
class Material;
}

namespace areas {

class AreaView;

// How a finished task looks. These are fields of the AreaView.
struct TaskShowLook {
  static void Describe(base::Describing<TaskShowLook>& type);

  engine::Ref<engine::Material> dissolveMaterial;
  engine::Curve dissolveAnimationCurve;
  engine::Curve bounceAnimationCurve;
  engine::Curve overBrightAnimationCurve;
  std::vector<engine::Ref<engine::SceneObject>> noBounceSubParts;
  float dissolveStartDelay = 0.3f;
  float dissolveEndDelay = 0.5f;
  float dissolveUvPadding = 0.03f;
  float multiPartDelay = 0.7f;
  bool automaticVfxTriggers = false;
  bool automaticAudioTriggers = false;
  engine::OptionalRef<engine::SceneObject> automaticVfxTemplet;
  engine::OptionalRef<engine::SceneObject> automaticAudioTemplet;

  float framePadding = 0.75f;
  float minCameraMovement = 0.1f;
  float maxCameraMovement = 1.5f;
};

// The show of a finished task: its parts dissolve in or away, and the postcard's camera closes in on them.
// Its routines run on the view, and end with it.
class TaskShow {
 public:
  TaskShow(AreaView& view, const TaskShowLook& look, VirtualCameraPool& cameras)
      : view(view), look(look), cameras(cameras) {}

  base::Routine Play(PostcardStep step, bool movesCamera);
  // What earlier shows have left in the picture.
  void RemoveSparks();

 private:
  using Object = engine::Ref<engine::SceneObject>;

  void AnimatePartAsComplete(const Object& subPart);
  static void StartEffect(const Object& part);
  base::Routine Dissolve(Object part, bool appears, bool bounces);
  Object AddSparks(const engine::SpriteRenderer& sprite);
  void PlayAutomaticAudio() const;
  void AnimateCameraPart(const PostcardStep& step);

  AreaView& view;
  const TaskShowLook& look;
  VirtualCameraPool& cameras;
  std::vector<Object> autoVfxInstances;
};

}  // namespace areas
