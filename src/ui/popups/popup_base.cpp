/*
 * Fades a popup's frame in and out and keeps the screen behind stacked popups evenly dark.
 * PopupManager calls Show and Hide, and each reports back through its callback, which is how the
 * manager learns when to signal completion or remove the frame. On each late update the frame
 * works out how dark the popups in front already are and adjusts its own shade.
 */
#include "ui/popups/popup_base.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "engine/core/transform.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine_support/objects/system_overlay.h"
#include "ui/popups/popup_manager.h"

namespace ui {

DESCRIBE(PopupBase) {
  type.FIELD(popupContent).FIELD(backgroundOverlayImage).FIELD(tapToCloseButton).FIELD(canvasGroup).FIELD(shade);
}
COMPONENT(PopupBase);

engine::Ref<engine::SceneObject> PopupBase::PopupContentRoot() const {
  return popupContent->Children().empty() ? nullptr : popupContent->Children().front();
}

std::vector<engine::Ref<engine::Component>> PopupBase::PopupsInFront() const {
  const auto popups = PopupManager::Instance().ActivePopups();
  const auto isOwn = [this](const auto& popup) { return popup->Owner().template Above<PopupBase>().Get() == this; };
  // With A, B and C open in that order, B gets just C. A frame that isn't among the active popups
  // gets an empty list.
  const auto own = std::ranges::find_if(popups, isOwn);
  return {own == popups.end() ? own : own + 1, popups.end()};
}

void PopupBase::Show(std::function<void()> onShown) {
  backgroundOverlayImage->Owner().SetActive(popupSettings.BackgroundOverlay);
  tapToCloseButton->SetEnabled(popupSettings.AutoCloseOnBackgroundClick);
  // Without an animation the callback runs inside this call, before Show returns.
  if (!popupSettings.AnimateIn) return onShown();
  engine::StartRoutine(Animate(false, std::move(onShown)));
}

void PopupBase::Hide(std::function<void()> onHidden) {
  isHiding = true;
  // A second tap on a fading "Buy" must not buy again.
  canvasGroup->SetHitTestable(false);
  if (!popupSettings.AnimateOut) return onHidden();
  engine::StartRoutine(Animate(true, std::move(onHidden)));
}

// It doesn't run on the frame, which somebody may switch off for a while.
base::Routine PopupBase::Animate(bool hides, std::function<void()> onFinished) {
  // The reference turns empty if the frame is destroyed midway; the loop then ends and onFinished
  // isn't called.
  const engine::Ref<PopupBase> frame(this);
  // Hiding starts from the current alpha, so a popup closed at 0.4 fades from 0.4 instead of
  // flashing up to 1.
  const float from = hides ? canvasGroup->Alpha() : 0;
  for (float passed = 0; frame; passed += engine::Time::Delta()) {
    engine::Rest::Disturb();
    // The small extra makes up for rounding: frame times that add up to just under 0.2 seconds
    // still reach exactly 1, which the exit below tests for.
    const float share = engine::Clamp01(passed / animationSeconds + 1e-4f);
    // Once Hide has begun, a running fade-in stops posing but still runs to its end and calls its
    // callback.
    if (hides == isHiding) Pose(engine::Lerp(from, hides ? 0.0f : 1.0f, share), std::sin(share * engine::pi));
    if (share == 1) break;
    co_yield base::nextFrame;
  }
  if (frame) onFinished();
}

void PopupBase::Pose(float alpha, float pulse) {
  canvasGroup->SetAlpha(alpha);
  // The pulse is a half sine wave: scale 1 at both ends and 1.05 halfway.
  popupContent->Place().SetLocalScale(1 + 0.05f * pulse);
}

// Two shades over each other would leave the screen nearly black. So it only adds what those in front lack.
void PopupBase::OnLateUpdate(float /*seconds*/) {
  if (isHiding) return;
  const float own = backgroundOverlayImage->Alpha();
  const float inFront = DarknessInFront();
  // With own 0.6 and 0.2 in front, the overlay must add 1 - 0.4 / 0.8 = 0.5, so the shade is 0.5 /
  // 0.6 = 0.83. Together they let 0.5 * 0.8 = 0.4 of the light through, which is 0.6 dark again.
  // The condition also rules out dividing by zero, as own is then above 0 and inFront below 1.
  shade->SetAlpha(inFront < own ? (1 - (1 - own) / (1 - inFront)) / own : 0);
}

float PopupBase::Darkness() const {
  // The fade counts too: an overlay of 0.6 on a half-faded popup gives 0.3.
  return backgroundOverlayImage->Owner().IsActive() ? backgroundOverlayImage->Alpha() * canvasGroup->Alpha() : 0;
}

float PopupBase::DarknessInFront() const {
  float darkness = engine_support::SystemOverlay::Darkness();
  for (const auto& popup : PopupsInFront()) {
    darkness = std::max(darkness, popup->Owner().Above<PopupBase>()->Darkness());
  }
  return darkness;
}

bool DimsWhatIsBehind(const engine::Ref<engine::Component>& popup) {
  if (!popup->Owner().Above<PopupBase>()->BackgroundOverlayImage()->Owner().IsActive()) return false;
  const auto lifecycle = popup.As<IUILifecycle>();
  // A popup without a lifecycle can't tell that it is leaving, so it counts as staying.
  return !lifecycle || !lifecycle->HideInitiation().IsDone();
}

}  // namespace ui
