#pragma once
// Small effects for templates to attach.

#include "base/enum.h"
#include "base/signal.h"
#include "engine/animation/tween.h"

namespace engine {
class Image;
}

namespace ui {

ENUM(SwipeAxis, Any, Horizontal, Vertical);

// Reads the raw pointer; one press is at most one swipe. Fields: swipeAxis, swipeTriggerDistance (pixels).
class SwipeDetector final : public engine::Component {
 public:
  enum class State { Idle, MousePressed, Swiping };
  static void Describe(base::Describing<SwipeDetector>& type);

  void SetState(State newState);

  base::Signal<engine::Vec3> Swiped;

 private:
  void OnUpdate(float) override;
  engine::Vec3 SwipeVector() const;

  SwipeAxis swipeAxis = SwipeAxis::Any;
  float swipeTriggerDistance = 20;
  State state = State::Idle;
  engine::Vec2 mouseDownPosition{};
};

ENUM(CycleMode, Random, White);

// Tints an image anew every `cycleSpeed` seconds. Fields: iconImage (else its own), cycleSpeed, cycleMode,
// cyclingEnabled.
class ColorCycler final : public engine::Component {
 public:
  static void Describe(base::Describing<ColorCycler>& type);

  bool cyclingEnabled = false;

 private:
  void OnStarted() override;
  void OnUpdate(float seconds) override;
  engine::Color NextColor() const;

  engine::Ref<engine::Image> iconImage;
  float cycleSpeed = 0.05f;
  CycleMode cycleMode = CycleMode::White;
  float timer = 0;
  engine::Color originalColor;
};

// Lets an image glow up once. Fields: glowImage, glowDuration, alphaOverTime (a curve over seconds).
class GlowPulsation final : public engine::Component {
 public:
  static void Describe(base::Describing<GlowPulsation>& type);

  void Activate();

 private:
  void OnUpdate(float seconds) override;

  engine::Ref<engine::Image> glowImage;
  float glowDuration = 1;
  engine::Curve alphaOverTime{{0, 0}, {0.5f, 1}, {1, 0}};
  float elapsedTime = 0;
  bool isPlaying = false;
};

// Swells and shrinks, beginning on a whole second so that all pulse in step. Fields: pulsateFrequencyHz, pulsateAmount.
class SimplePulsation final : public engine::Component {
 public:
  static void Describe(base::Describing<SimplePulsation>& type);

  void StartOrContinuePulsating();
  // It stays as large as it is.
  void StopPulsating() { pulsateTween.Kill(); }

 private:
  float pulsateFrequencyHz = 1;
  float pulsateAmount = 0.15f;
  engine::Tween pulsateTween;
};

// Hides an image while its back is turned to the viewer. Field: image.
class ImageFaceCulling final : public engine::Component {
 public:
  static void Describe(base::Describing<ImageFaceCulling>& type);

 private:
  void OnUpdate(float) override;

  engine::Ref<engine::Image> image;
};

}  // namespace ui
