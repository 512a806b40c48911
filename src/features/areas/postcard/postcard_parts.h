#pragma once
// What a postcard's picture is made of.

#include <optional>
#include <string>
#include <vector>

#include "base/enum.h"
#include "contracts/audio/audio_event_id.h"
#include "engine/core/transform.h"
#include "framework/asset_path.h"

namespace engine {
class Animator;
class Sprite;
class SpriteRenderer;
}  // namespace engine

namespace areas {

// What a task does to an object. The end of the object's name says it, in any case: "Hut-enable".
//   fixed, vfxfixed        always there
//   enable, disable        dissolves in; dissolves away
//   vfxenable, vfxdisable  an effect that only the animation starts; one that it switches off
//   bounds                 a mesh that the camera frames in place of the sprites
//   audio                  an AudioEventsSelector that the animation fires
ENUM(PartType, Fixed = 0, Enable = 1, Disable = 2, VfxEnable = 3, VfxDisable = 4, VfxFixed = 5, CustomBounds = 6,
     Audio = 7)

std::optional<PartType> TryGetPartType(const engine::SceneObject& object);

// What one task changes. The sub parts come one after another, and the children of each together.
struct PostcardStep {
  static void Describe(base::Describing<PostcardStep>& type);

  std::string id;
  std::vector<engine::Ref<engine::SceneObject>> subParts;
};

// On a "-vfxenable" object: its effect is loaded only when it is needed. Field: Vfx.
class AreaVfxReference final : public engine::Component {
 public:
  static void Describe(base::Describing<AreaVfxReference>& type);

  engine::Ref<engine::SceneObject> InstantiateVfx(engine::SceneObject& parent);

 private:
  framework::AssetPath Vfx;
};

ENUM(TriggerEvent, None = 0, OnEnable = 1, OnDisable = 2)

// Plays its sounds when its trigger comes. Fields: events, triggerEvent, delayInSeconds.
class AudioEventsSelector final : public engine::Component {
 public:
  static void Describe(base::Describing<AudioEventsSelector>& type);

  void TriggerAudioEvent() { ManageTriggeredEvent(TriggerEvent::None); }
  void ManageTriggeredEvent(TriggerEvent trigger);

 protected:
  void OnEnabled() override { ManageTriggeredEvent(TriggerEvent::OnEnable); }
  void OnDisabled() override { ManageTriggeredEvent(TriggerEvent::OnDisable); }

 private:
  void Fire() const;

  std::vector<audio::SoundEventReference> events;
  TriggerEvent triggerEvent = TriggerEvent::None;
  float delayInSeconds = 0;
};

// A sprite that moves only while the postcard is drawn in every frame, and otherwise stands in its rest pose.
// Field: staticLocalPosition.
class PostcardAmbientAnimation final : public engine::Component {
 public:
  static void Describe(base::Describing<PostcardAmbientAnimation>& type);

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { policyChanges = {}; }

 private:
  void ApplyUpdatePolicy();

  engine::Vec3 staticLocalPosition{};
  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::SpriteRenderer> spriteRenderer;
  engine::Ref<engine::Sprite> staticSprite;
  engine::Transform::Pose staticPose;
  base::Subscription policyChanges;
};

}  // namespace areas
