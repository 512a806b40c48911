/*
 * Gives popups their sounds, close buttons and a close that takes effect once. OnStarted sends
 * every close button and the background tap to Close, which tells the subclass, then the Closing
 * listeners, and finally hands over to PopupManager for the fade and removal. The manager in turn
 * drives the four lifecycle tasks through the Signal methods, and the two waiting functions let
 * other code follow the end of a popup.
 */
#include "ui/popups/ostrel_popup_controller.h"

#include "contracts/audio/audio_settings.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "ui/controls/ui_sound.h"
#include "ui/popups/popup_base.h"

namespace ui {

DESCRIBE(OstrelPopupController) {
  type.FIELD(shownSound).FIELD(hiddenSound).FIELD(noAudio).FIELD(closeButton).FIELD(closeButtons);
}
// Close is overloaded, so the cast picks the version without arguments for registration.
COMPONENT(OstrelPopupController)
    .Method<static_cast<void (OstrelPopupController::*)()>(&OstrelPopupController::Close)>("Close");

void OstrelPopupController::OnStarted() {
  if (!noAudio && !OpensWithAnother()) TriggerAudioEvent(shownSound, &audio::AudioSettings::DefaultOstrelPopupShown);
  const base::Handler<> close([this] { Close(true); });
  if (const auto frame = Owner().Above<PopupBase>()) OnClick(frame->TapToCloseButton(), close);
  OnClick(closeButton, close);
  for (const engine::Ref<engine::Button>& button : closeButtons) OnClick(button, close);
}

// Active popups come in order of opening, so the search stops at this one. If A is still fading in
// with sound when B starts, B stays silent; if A is muted, already shown or closing, B plays its
// sound.
bool OstrelPopupController::OpensWithAnother() const {
  for (const engine::Ref<Component>& popup : PopupManager::Instance().ActivePopups()) {
    if (popup.Get() == this) break;
    const auto earlier = popup.As<OstrelPopupController>();
    const bool isOpening = earlier && !earlier->isClosingInProgress && !earlier->ShowCompletion().IsDone();
    if (isOpening && !earlier->noAudio) return true;
  }
  return false;
}

void OstrelPopupController::Close(bool isCloseButtonClicked) {
  // A refused button press leaves the flag unset, so a later Close() from code still works.
  if (isClosingInProgress || !Exists() || (isCloseButtonClicked && !IsCloseButtonAllowed())) return;
  // Set before the hooks run, so a Close() called from OnClosing or a listener returns at once
  // instead of recursing.
  isClosingInProgress = true;
  closedByButton = isCloseButtonClicked;
  if (!noAudio) TriggerAudioEvent(hiddenSound, &audio::AudioSettings::DefaultOstrelPopupHidden);
  // After a failure here no later close would be accepted, and the popup would stand for ever.
  engine::Guarded([&] { OnClosing(isCloseButtonClicked); }, this);
  engine::Guarded([&] { Closing.Emit(); }, this);
  PopupManager::Instance().Close(Owner());
}

void OstrelPopupController::CloseOnClick(const engine::Ref<engine::Button>& button, std::function<void()> action) {
  OnClick(button, [this, action = std::move(action)] {
    Close();
    if (action) action();
  });
}

void OstrelPopupController::ShowCloseButton(bool isShown) {
  if (closeButton) closeButton->Owner().SetActive(isShown);
}

void OstrelPopupController::CancelLifecycle() {
  // Moments already reached keep their result; only the others become cancelled.
  for (const auto& source : {showInitiation, showCompletion, hideInitiation, hideCompletion}) source.TrySetCancelled();
  // Its listeners may well hold the popup.
  Closing.Reset();
}

base::Routine WaitToBeClosed(engine::Ref<OstrelPopupController> popup) {
  while (popup) co_yield base::nextFrame;
}

framework::IAsync<> WaitToBeClosedAsync(const engine::Ref<OstrelPopupController>& popup) {
  if (!popup || popup->IsClosingInProgress()) return framework::Async<>::Finished();
  const framework::Async<> closed;
  // A normal close comes here twice, first through Closing and then through HideInitiation, so the
  // second must do nothing.
  const auto finish = [closed] {
    if (!closed.IsDone()) closed.Finish();
  };
  popup->Closing.AddListener(finish);
  // The manager can close a popup without `Closing`.
  popup->HideInitiation().Then(finish);
  return closed;
}

}  // namespace ui
