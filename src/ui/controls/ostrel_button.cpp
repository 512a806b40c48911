#include "ui/controls/ostrel_button.h"

#include <algorithm>

#include "base/numbers.h"
#include "contracts/audio/audio_settings.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/frames.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine/input/input.h"
#include "framework/cues.h"
#include "ui/controls/ui_sound.h"

namespace ui {
namespace {

constexpr float pressedScale = 0.92f;
constexpr float pressSeconds = 0.1f;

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

void OstrelButton::OnPointer(const engine::PointerEvent& event) {
  Button::OnPointer(event);
  if (event.kind == engine::PointerEvent::Down && IsInteractable()) Press();
  if (event.kind != engine::PointerEvent::Up) return;
  // Also when it was locked while it was held, or it would stay small.
  if (isShrunk) StartAnimation(pressedScale, 1);
  if (IsInteractable()) Release(event);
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
  if (engine::UiTransform::Of(*this).Contains(event.position, event.camera.Get())) OnOstrelButtonClick.Emit();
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

}  // namespace ui
