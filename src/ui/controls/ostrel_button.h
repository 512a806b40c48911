#pragma once

#include "base/enum.h"
#include "base/task.h"
#include "contracts/audio/audio_event_id.h"
#include "engine/math/vectors.h"
#include "engine/widgets/button.h"

namespace ui {

ENUM(HapticFeedback, None = 0, Success, Warning, Error, Medium, Light, Heavy, Double, Victory, Defeat, Test1, Test2);

void TriggerEvent(HapticFeedback feedback);

// The game's button: it gives under the finger, sounds and vibrates.
// Fields: pressedSound, releasedSound, noAudio, hapticEvent, clickCooldownTime.
class OstrelButton : public engine::Button {
 public:
  static void Describe(base::Describing<OstrelButton>& type);

  // At most once in `clickCooldownTime`, where `Clicked` comes for every tap.
  base::Signal<> OnOstrelButtonClick;

  HapticFeedback HapticEvent() const { return hapticEvent; }
  void SetHapticEvent(HapticFeedback value) { hapticEvent = value; }

  std::optional<engine::Rect> TouchBox() const override;
  void OnPointer(const engine::PointerEvent& event) override;

 protected:
  void OnCreated() override;
  void OnUpdate(float seconds) override;
  void OnDisabled() override;

 private:
  void Press();
  void Release(const engine::PointerEvent& event);
  void StartAnimation(float fromScale, float toScale);
  base::Routine Animate(float fromScale, float toScale);

  audio::SoundEventReference pressedSound;
  audio::SoundEventReference releasedSound;
  bool noAudio = false;
  HapticFeedback hapticEvent = HapticFeedback::None;
  float clickCooldownTime = 1;
  float clickCooldownTimer = 0;
  engine::Vec3 originalScale{1};
  engine::RoutineHandle activeAnimation;
  bool isShrunk = false;
};

// Makes a button unusable for a moment after each click. Fields: button, duration.
class ButtonClickLocker : public engine::Component {
 public:
  static void Describe(base::Describing<ButtonClickLocker>& type);

  base::Task<> Lock();

 protected:
  void OnCreated() override;

 private:
  engine::Ref<engine::Button> button;
  float duration = 0.5f;
};

// Keeps stray taps from a button that comes up under a tapping finger. Presses on one spot with less than a second
// between them are a series, and the button takes only one that begins when it has stood there in full for half a
// second. Until then it is pale, and swallows the others whole. It needs a canvas group on its own node, whose
// rectangle, with some room around it, is the spot. Fields: button, guardsEntrance (off for a button that is only
// guarded on request).
class StrayTapGuard final : public engine::Component, public engine::IPointerHandler {
 public:
  static void Describe(base::Describing<StrayTapGuard>& type);

  // Whether a tap on the button would be swallowed just now.
  static bool IsGuarding(const OstrelButton& button);

  // What the button does has changed, so a series that is under way was not meant for that.
  void EndSeries();

  void OnPointer(const engine::PointerEvent& /*event*/) override {}

 protected:
  void OnEnabled() override;
  void OnLateUpdate(float seconds) override;

 private:
  void SetOpen(bool opens);
  bool IsSeriesOver() const;
  double LastPress() const;

  engine::Ref<engine::Button> button;
  bool guardsEntrance = true;
  bool isOpen = true;
  engine::Rect place;
  double inPlaceSince = 0;
};

}  // namespace ui
