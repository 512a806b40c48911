#include "ui/controls/ostrel_button.h"

#include <algorithm>
#include <ranges>

#include "base/numbers.h"
#include "contracts/audio/audio_settings.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/frames.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/input/ui_events.h"
#include "framework/cues.h"
#include "ui/controls/ui_sound.h"

namespace ui {
namespace {

constexpr float pressedScale = 0.92f;
constexpr float pressSeconds = 0.1f;

// A second and half a second, less the frames in which a press begins and ends.
constexpr double secondsBetweenSeries = 0.96;
constexpr double secondsInPlace = 0.48;
// Of its size. The button is also tapped from beside it, and by what hangs over its edge.
constexpr float besideTheSpot = 0.25f;
constexpr float pale = 0.55f;
constexpr float lightUpSeconds = 0.12f;

}  // namespace

void TriggerEvent(HapticFeedback feedback) {
  if (feedback != HapticFeedback::None) framework::HapticsEventId(base::TextOf(feedback)).Trigger();
}

DESCRIBE(OstrelButton) {
  type.From<Button>().FIELD(pressedSound).FIELD(releasedSound).FIELD(noAudio);
  type.FIELD(hapticEvent).FIELD(clickCooldownTime);
}
COMPONENT(OstrelButton);

void OstrelButton::OnCreated() {
  Button::OnCreated();
  originalScale = Place().LocalScale();
}

void OstrelButton::OnUpdate(float seconds) {
  clickCooldownTimer = std::max(clickCooldownTimer - seconds, 0.0f);
}

void OstrelButton::OnDisabled() {
  Button::OnDisabled();
  Stop(activeAnimation);
  if (std::exchange(isShrunk, false)) Place().SetLocalScale(originalScale);
}

// It gives under the finger, but keeps its reach.
std::optional<engine::Rect> OstrelButton::TouchBox() const {
  const std::optional<engine::Rect> box = Button::TouchBox();
  if (!box || !isShrunk) return box;
  const float shrunk = Place().LocalScale().x / originalScale.x;
  return engine::Rect::Between(box->Min() / shrunk, box->Max() / shrunk);
}

void OstrelButton::OnPointer(const engine::PointerEvent& event) {
  Button::OnPointer(event);
  const bool isHeard = IsInteractable() && !StrayTapGuard::IsGuarding(*this);
  if (event.kind == engine::PointerEvent::Down && isHeard) Press();
  if (event.kind != engine::PointerEvent::Up) return;
  // Also when it was locked while it was held, or it would stay small.
  if (isShrunk) StartAnimation(pressedScale, 1);
  if (isHeard) Release(event);
}

void OstrelButton::Press() {
  if (!noAudio) TriggerAudioEvent(pressedSound, &audio::AudioSettings::DefaultOstrelButtonPressed);
  TriggerEvent(hapticEvent);
  StartAnimation(1, pressedScale);
}

void OstrelButton::Release(const engine::PointerEvent& event) {
  if (!noAudio) TriggerAudioEvent(releasedSound, &audio::AudioSettings::DefaultOstrelButtonReleased);
  // With the finger still down, a list has taken the press for a drag.
  if (clickCooldownTimer > 0 || engine::Input::IsDown()) return;
  clickCooldownTimer = clickCooldownTime;
  if (engine::UiEvents::PressTargetAt(event.position).Get() == &Owner()) OnOstrelButtonClick.Emit();
}

void OstrelButton::StartAnimation(float fromScale, float toScale) {
  Stop(activeAnimation);
  isShrunk = true;
  activeAnimation = Start(Animate(fromScale, toScale));
}

base::Routine OstrelButton::Animate(float fromScale, float toScale) {
  for (float passed = 0; passed < pressSeconds; passed += engine::Time::Delta()) {
    const float left = 1 - passed / pressSeconds;
    Place().SetLocalScale(originalScale * engine::Lerp(fromScale, toScale, 1 - left * left));
    co_yield base::nextFrame;
  }
  Place().SetLocalScale(originalScale * toScale);
  isShrunk = toScale != 1;
}

DESCRIBE(ButtonClickLocker) {
  type.FIELD(button).FIELD(duration);
}
COMPONENT(ButtonClickLocker);

void ButtonClickLocker::OnCreated() {
  Own(button->Clicked.Subscribe([this] { Lock().Forget(); }));
}

base::Task<> ButtonClickLocker::Lock() {
  const engine::Ref<ButtonClickLocker> self(this);
  button->SetInteractable(false);
  co_await engine::Frames::Delay(static_cast<float>(base::RoundToEven(duration * 1000) / 1000), Life());
  if (self) button->SetInteractable(true);
}

DESCRIBE(StrayTapGuard) {
  type.FIELD(button).FIELD(guardsEntrance);
}
COMPONENT(StrayTapGuard);

bool StrayTapGuard::IsGuarding(const OstrelButton& button) {
  const engine::Ref<StrayTapGuard> guard = button.Owner().Above<StrayTapGuard>();
  return guard && !guard->isOpen;
}

void StrayTapGuard::OnEnabled() {
  if (!guardsEntrance) return;
  inPlaceSince = engine::Time::ExactSeenNow();
  SetOpen(false);
}

void StrayTapGuard::EndSeries() {
  if (!IsSeriesOver()) SetOpen(false);
}

void StrayTapGuard::SetOpen(bool opens) {
  if (std::exchange(isOpen, opens) == opens) return;
  const engine::Ref<engine::CanvasGroup> group = Get<engine::CanvasGroup>();
  group->SetInteractable(opens);
  engine::Tweens::KillOf(*group);
  if (opens) {
    engine::Tweens::Fade(*group, 1, lightUpSeconds);
  } else {
    group->SetAlpha(pale);
  }
}

// After the animations.
void StrayTapGuard::OnLateUpdate(float /*seconds*/) {
  if (isOpen) return;
  const engine::Rect box = engine::UiTransform::Of(*button).ScreenBox();
  if (std::exchange(place, box) != box) inPlaceSince = engine::Time::ExactSeenNow();
  SetOpen(engine::Time::ExactSeenNow() - inPlaceSince >= secondsInPlace && IsSeriesOver());
}

bool StrayTapGuard::IsSeriesOver() const {
  return engine::Time::ExactSeenNow() - LastPress() >= secondsBetweenSeries;
}

double StrayTapGuard::LastPress() const {
  const engine::Rect box = engine::UiTransform::Of(*this).ScreenBox();
  const engine::Vec2 margin = box.Size() * besideTheSpot;
  const engine::Rect spot = engine::Rect::Between(box.Min() - margin, box.Max() + margin);
  for (const engine::Press& press : engine::Input::LatestPresses() | std::views::reverse) {
    if (spot.Contains(press.position)) return press.time;
  }
  return -secondsBetweenSeries;
}

}  // namespace ui
