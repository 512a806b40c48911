/*
 * Small components that react to the pointer or animate an image, most of them from OnUpdate.
 * SwipeDetector walks through its states and emits a signal; ColorCycler and GlowPulsation add up
 * frame times and set a tint or an alpha. SimplePulsation leaves its work to a looping tween, and
 * ImageFaceCulling decides anew on every update.
 */
#include "ui/widgets/effects.h"

#include "base/clock.h"
#include "base/random.h"
#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/input/input.h"
#include "engine/widgets/image.h"

namespace ui {

using engine::Input;
using engine::Vec3;

COMPONENT(SwipeDetector);
COMPONENT(ColorCycler);
// Registered by name so that a template can call it, as a Ticker does with callback=Activate.
COMPONENT(GlowPulsation).Method<&GlowPulsation::Activate>("Activate");
COMPONENT(SimplePulsation);
COMPONENT(ImageFaceCulling);

void SwipeDetector::Describe(base::Describing<SwipeDetector>& type) {
  type.FIELD(swipeAxis).FIELD(swipeTriggerDistance);
}

void SwipeDetector::SetState(State newState) {
  state = newState;
  if (state == State::MousePressed) mouseDownPosition = Input::Position();
}

// The release is tested before the distance, so a finger lifted in the same frame makes no swipe.
// The distance is first measured two updates after the press.
void SwipeDetector::OnUpdate(float) {
  if (state == State::Idle) {
    if (Input::WentDown()) SetState(State::MousePressed);
  } else if (!Input::IsDown()) {
    SetState(State::Idle);
  } else if (state == State::MousePressed) {
    SetState(State::Swiping);
  } else if (glm::length(SwipeVector()) >= swipeTriggerDistance) {
    // Idle comes before the signal, so listeners find the detector ready for the next press. It
    // leaves mouseDownPosition alone, and the emitted vector still starts at the press.
    SetState(State::Idle);
    Swiped.Emit(SwipeVector());
  }
}

Vec3 SwipeDetector::SwipeVector() const {
  const engine::Vec2 way = Input::Position() - mouseDownPosition;
  return {swipeAxis == SwipeAxis::Vertical ? 0 : way.x, swipeAxis == SwipeAxis::Horizontal ? 0 : way.y, 0};
}

void ColorCycler::Describe(base::Describing<ColorCycler>& type) {
  type.FIELD(iconImage).FIELD(cycleSpeed).FIELD(cycleMode).FIELD(cyclingEnabled);
}

void ColorCycler::OnStarted() {
  originalColor = iconImage->Tint();
}

void ColorCycler::OnUpdate(float seconds) {
  if (!cyclingEnabled) return iconImage->SetTint(originalColor);
  timer += seconds;
  if (timer < cycleSpeed) return;
  iconImage->SetTint(NextColor());
  // Drops the excess: with a cycleSpeed of 0.05 and frames of 0.02 s, the tint changes on every
  // third frame, after 0.06 s.
  timer = 0;
}

engine::Color ColorCycler::NextColor() const {
  if (!base::IsDefined(cycleMode)) throw base::ArgumentOutOfRangeError("cycleMode");
  engine::Color color = engine::Color::White();
  if (cycleMode == CycleMode::White) return color;
  for (float* channel : {&color.r, &color.g, &color.b}) *channel = base::NextFloat(base::SharedRandom(), 0, 1);
  return color;
}

void GlowPulsation::Describe(base::Describing<GlowPulsation>& type) {
  type.FIELD(glowImage).FIELD(glowDuration).FIELD(alphaOverTime);
}

void GlowPulsation::Activate() {
  elapsedTime = 0;
  isPlaying = true;
}

void GlowPulsation::OnUpdate(float seconds) {
  if (!isPlaying) return;
  engine::Rest::Disturb();
  elapsedTime += seconds;
  isPlaying = elapsedTime <= glowDuration;
  // The update that passes glowDuration writes alpha 0, so no glow is left over however long the
  // frame was.
  glowImage->SetAlpha(isPlaying ? alphaOverTime.At(elapsedTime) : 0);
}

void SimplePulsation::Describe(base::Describing<SimplePulsation>& type) {
  type.FIELD(pulsateFrequencyHz).FIELD(pulsateAmount);
}

void SimplePulsation::StartOrContinuePulsating() {
  if (pulsateTween.IsPlaying()) return;
  // At 250 ms past a second the wait is 0.75 s; exactly on a second it is a full 1 s.
  const auto toWholeSecond = static_cast<float>(1000 - base::Clock::UtcNow().TimeOfDay().Milliseconds()) / 1000;
  // The tween covers half a period, and the loop plays it back for the other half: 1 Hz gives 0.5
  // s up and 0.5 s down.
  pulsateTween = engine::Tweens::Scale(Place(), 1 + pulsateAmount, 1 / (2 * pulsateFrequencyHz));
  pulsateTween.Delay(toWholeSecond).Ease(engine::Easing::InOutSine).Loop(engine::Tween::forever, true).Bind(this);
}

void ImageFaceCulling::Describe(base::Describing<ImageFaceCulling>& type) {
  type.FIELD(image);
}

void ImageFaceCulling::OnUpdate(float) {
  constexpr Vec3 away{0, 0, 1};
  const auto canvas = Owner().Above<engine::Canvas>();
  const auto camera = canvas ? canvas->Eye() : nullptr;
  const Vec3 sight = camera ? engine::Normalized(image->Place().Position() - camera->Place().Position()) : away;
  // Without a camera the view runs along +z, and this component's own rotation counts instead of
  // the image's.
  const engine::Transform& turned = camera ? image->Place() : Place();
  // Seen straight on, an unturned image gives 1 and shows, a half turn about y gives -1 and hides;
  // edge-on gives 0 and still shows.
  image->SetEnabled(glm::dot(sight, turned.Rotation() * away) >= 0);
}

}  // namespace ui
