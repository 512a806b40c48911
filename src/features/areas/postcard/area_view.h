#pragma once

#include <optional>
#include <string>
#include <vector>

#include "contracts/progression/task_id.h"
#include "features/areas/postcard/task_show.h"

namespace engine {
class Image;
class Label;
class Timeline;
}  // namespace engine

namespace areas {

struct AreaProgressionUserData;

// One area's postcard: a card on a canvas, which shows what a camera of its own sees of a picture in layers. Camera and
// picture are the `studio`, which leaves the canvas for a place of its own in the world.
// The templates are variants of postcards/postcard.
class AreaView final : public engine::Component, public TaskShowLook {
 public:
  static void Describe(base::Describing<AreaView>& type);

  void ShowAsCompleted();
  void ShowAsInProgress(const AreaProgressionUserData& data);
  void ShowAsLocked(int32_t areaIndex);
  void HideAllParts();
  void ShowAsComplete(const PostcardStep& step, bool isCompleted);
  void SetTitles(std::string_view titleText, std::string_view subtitleText);
  engine::Ref<engine::SceneObject> Title() const { return title; }

  // The carousel's slides.
  base::Routine PlayAnimForwardIn() { return PlaySlide(animForwardIn); }
  base::Routine PlayAnimForwardOut() { return PlaySlide(animForwardOut); }
  base::Routine PlayAnimBackwardIn() { return PlaySlide(animBackwardIn); }
  base::Routine PlayAnimBackwardOut() { return PlaySlide(animBackwardOut); }

  // The camera closes in on the task's parts, and they dissolve in or away.
  base::Routine PlayCompleteTaskAnimation(progression::TaskId task);
  // The whole picture is built again, step by step, and then stamped.
  base::Routine RevealAllParts(int32_t areaIndex);
  // The card keeps what it shows for so long, whatever happens to the picture.
  void HoldPicture(float seconds);
  static base::Routine PlayTimeline(engine::Ref<engine::Timeline> timeline);

  std::string PostcardName() const;
  // An error for a name that ends in no type.
  PartType GetPartType(const engine::SceneObject& object) const;
  // The first sub part of the step with that id, in any case. An error if there is none.
  engine::Ref<engine::SceneObject> GetPart(std::string_view partId) const;
  std::vector<engine::Ref<engine::SceneObject>> GetVfxEnableParts() const;
  const std::vector<PostcardStep>& Steps() const { return steps; }
  engine::Ref<engine::Camera> PostcardCamera() const { return postcardCamera; }
  // Never draws. It marks the camera's home.
  engine::Ref<engine::Camera> PostcardCameraDummy() const { return postcardCameraDummy; }

  // For tools that make a postcard.
  void SetSteps(std::vector<PostcardStep> newSteps) { steps = std::move(newSteps); }
  void SetPostcardPsd(engine::Ref<engine::SceneObject> root) { postcardPsds = {std::move(root)}; }
  void SetAutomaticVfxTriggers(bool isOn) { automaticVfxTriggers = isOn; }
  void SetAutomaticAudioTriggers(bool isOn) { automaticAudioTriggers = isOn; }

 protected:
  void OnEnabled() override;
  void OnUpdate(float seconds) override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void OnCheck(engine::Problems& problems) const override;

 private:
  using Object = engine::Ref<engine::SceneObject>;

  void MoveStudioOut();
  void SetUpLayers(engine::SceneObject& root);
  void PrepareEffectLayers();
  void ForEachPart(const std::function<void(engine::SceneObject&)>& action) const;
  void ShowSteps(const std::function<bool(const PostcardStep&)>& isCompleted);
  base::Routine PlaySlide(engine::Ref<engine::Timeline> slide);
  base::Routine PlayDelayedTaskReveal(PostcardStep step, float delay, int32_t areaIndex);

  void EnableCamera();
  void DisableCamera();
  void CheckEnableCamera();
  base::Routine DisableCameraAfter(engine::Wait wait);
  base::Routine EnableCameraAfter(float seconds);
  // The camera draws until the answer is dropped, and a while longer.
  base::Subscription BeginAnimation();

  Object studio;
  engine::Ref<engine::Camera> postcardCamera;
  engine::Ref<engine::Camera> postcardCameraDummy;
  engine::Ref<engine::Image> postcardRenderer;
  Object title;
  engine::Ref<engine::Label> header;
  engine::Ref<engine::Label> subHeader;
  Object lockedFilterObject;
  Object stamp;
  engine::Ref<engine::Timeline> animForwardIn;
  engine::Ref<engine::Timeline> animForwardOut;
  engine::Ref<engine::Timeline> animBackwardIn;
  engine::Ref<engine::Timeline> animBackwardOut;
  // Its first track is bound to a virtual camera.
  engine::Ref<engine::Timeline> animCompletion;

  // Their children are the layers, front to back. Each layer is so many percent farther away than the one before, and
  // so is each object within a layer.
  std::vector<Object> postcardPsds;
  float psdDepth = 1;
  float psdDepth2 = 0;
  // Objects get no depth of their own.
  bool oldFormatPsd = false;
  std::vector<PostcardStep> steps;
  float multiStepDelay = 0.7f;
  bool animateCamera = true;
  float disableCameraDelay = 5;

  std::optional<int> studioPlace;
  engine::Ref<engine::Sprite> cardRenderTexture;
  std::optional<VirtualCameraPool> cameras;
  std::optional<TaskShow> show;
  int activeAnimationsCount = 0;
  engine::RoutineHandle cameraSwitch;
  base::Subscription policyChanges;
};

}  // namespace areas
