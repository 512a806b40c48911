#pragma once

#include <string>
#include <string_view>

#include "base/signal.h"
#include "engine/animation/curve.h"
#include "engine/assets/assets.h"
#include "engine/core/component.h"

namespace engine {
class ClipPlayer;
class Label;
struct Glyph;
}  // namespace engine

namespace ui {

// All curves but the first run over one character's own time, from 0 to 1.
struct ScrivaneUICharacterAnimationSettings : engine::DataAsset {
  static void Describe(base::Describing<ScrivaneUICharacterAnimationSettings>& type);

  float CharacterAnimationDuration = 1;
  bool Loop = false;
  engine::Curve IndexToStartDelay = {{0, 0}, {20, 3}};
  float PositionXOffsetMultiplier = 1;
  engine::Curve NormalizedPositionOffsetX = {{0, 1}, {1, 0}};
  float PositionYOffsetMultiplier = 1;
  engine::Curve NormalizedPositionOffsetY = {{0, 1}, {1, 0}};
  float RotationMultiplier = 1;
  engine::Curve NormalizedRotation = {{0, 1}, {1, 0}};
  engine::Curve Scale = {{0, 1}, {1, 1}};
  bool UpdateAlpha = false;
  engine::Curve Alpha = {{0, 0}, {1, 1}};
};

// Moves the characters of a label one after another. Shipped settings: `letters_pop`, `letters_wave`.
class ScrivaneUICharacterAnimator : public engine::Component {
 public:
  static void Describe(base::Describing<ScrivaneUICharacterAnimator>& type);

  // Never for settings that loop.
  base::Signal<> AnimationCompleted;

  // From the beginning.
  void Play();
  bool IsPlaying() const { return isPlaying; }

 private:
  void OnEnabled() override;
  void OnLateUpdate(float seconds) override;
  void Pose(engine::Glyph& glyph, float time) const;

  engine::Ref<engine::Label> text;
  bool playAutomatically = false;
  engine::Ref<ScrivaneUICharacterAnimationSettings> settings;
  float currentAnimationTime = 0;
  bool isPlaying = false;
};

// A typewriter: a clip moves `maxVisibleCharacters`, and the label follows.
class ScrivaneAnimationProxy : public engine::Component {
 public:
  static void Describe(base::Describing<ScrivaneAnimationProxy>& type);

 private:
  void OnLateUpdate(float seconds) override;

  engine::Ref<engine::Label> target;
  int maxVisibleCharacters = 0;
};

// A message that is there only while its clip plays.
class TransientAnimatedText : public engine::Component {
 public:
  static void Describe(base::Describing<TransientAnimatedText>& type);
  void Show(std::string_view text);

 private:
  void OnCreated() override;
  base::Routine PlayAndHide();

  engine::Ref<engine::ClipPlayer> animationInstance;
  // Its name; by default the player's current one.
  std::string clip;
  engine::Ref<engine::Label> label;
};

}  // namespace ui
