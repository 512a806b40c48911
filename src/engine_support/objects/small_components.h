#pragma once
// Components for templates to attach.

#include <functional>
#include <string>

#include "base/enum.h"
#include "engine/core/key.h"
#include "engine/core/transform.h"

namespace engine {
class BoxCollider;
class CanvasGroup;
}  // namespace engine

namespace engine_support {

class KeepAcrossScenesMaker final : public engine::Component {
 private:
  void OnCreated() override { Owner().SurviveSceneLoads(); }
};

// Swings to and fro. Fields: speed, amp (degrees about each axis), startingValue.
class Rotator final : public engine::Component {
 public:
  static void Describe(base::Describing<Rotator>& type);

 private:
  void OnUpdate(float seconds) override;

  float timer = 0;
  float speed = 5;
  engine::Vec3 amp{};
  engine::Vec3 startingValue{};
};

// Fields: OnStartAudioEventId, OnDestroyAudioEventId; a blank one plays nothing.
class CustomUiAudioTrigger final : public engine::Component {
 public:
  static void Describe(base::Describing<CustomUiAudioTrigger>& type);

  std::string OnStartAudioEventId;
  std::string OnDestroyAudioEventId;

 private:
  void OnStarted() override;
  void OnDestroyed() override;
};

ENUM(TriggerOnEnum, Enter, Exit);

// Plays a cue when the animator of its node enters or leaves a state. Fields: State, AudioEventId, Trigger.
class AnimationAudioTrigger final : public engine::Component {
 public:
  static void Describe(base::Describing<AnimationAudioTrigger>& type);

  engine::Key State;
  std::string AudioEventId;
  TriggerOnEnum Trigger = TriggerOnEnum::Enter;

 private:
  void OnCreated() override;
  void OnCheck(engine::Problems& problems) const override;
};

// Passes on the contacts of its node's box.
class ColliderEventsProxy final : public engine::Component {
 public:
  using Callback = std::function<void(engine::Ref<engine::BoxCollider> other)>;

  engine::Ref<engine::BoxCollider> GetCollider() const;

  Callback TriggerEntered;
  Callback TriggerStayed;
  Callback TriggerLeft;

 private:
  void OnCreated() override;
};

// A marker that shows for a moment, fades and removes itself, in real time. Fields: visibleDuration, fadeDuration.
class TumletCursor final : public engine::Component {
 public:
  static void Describe(base::Describing<TumletCursor>& type);

 private:
  void OnCreated() override;
  void OnStarted() override;
  base::Routine FadeAway();

  float visibleDuration = 0.5f;
  float fadeDuration = 1;
  engine::Ref<engine::CanvasGroup> group;
};

}  // namespace engine_support
