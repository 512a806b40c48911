#pragma once

#include <vector>

#include "base/signal.h"
#include "contracts/audio/audio_event_id.h"
#include "ui/controls/ui_control.h"
#include "ui/popups/popup_lifecycle.h"
#include "ui/popups/popup_manager.h"

namespace ui {

// The base of every popup. Fields: closeButton, closeButtons, shownSound, hiddenSound, noAudio.
class OstrelPopupController : public UiControl, public IUILifecycle, public IUILifecycleController {
 public:
  static void Describe(base::Describing<OstrelPopupController>& type);

  // At the start of the first accepted close.
  base::Signal<> Closing;

  // Only the first close counts.
  void Close() { Close(false); }
  void Close(bool isCloseButtonClicked);
  bool IsClosingInProgress() const { return isClosingInProgress; }
  // By a close button, or by a tap on the background.
  bool IsCloseButtonClicked() const { return closedByButton; }
  engine::Ref<engine::Button> CloseButton() const { return closeButton; }
  void ShowCloseButton(bool isShown);

  base::Task<> ShowInitiation() const override { return showInitiation.GetTask(); }
  base::Task<> ShowCompletion() const override { return showCompletion.GetTask(); }
  base::Task<> HideInitiation() const override { return hideInitiation.GetTask(); }
  base::Task<> HideCompletion() const override { return hideCompletion.GetTask(); }

  void SignalShowInitiation() override { showInitiation.TrySetResult(); }
  void SignalShowCompletion() override { showCompletion.TrySetResult(); }
  void SignalHideInitiation() override { hideInitiation.TrySetResult(); }
  void SignalHideCompletion() override { hideCompletion.TrySetResult(); }
  void CancelLifecycle() override;

 protected:
  // Plays the sound and wires the close buttons: a popup that overrides this calls it first.
  void OnStarted() override;
  virtual bool IsCloseButtonAllowed() const { return true; }
  virtual void OnClosing(bool /*isCloseButtonClicked*/) {}

  // A click closes the popup as `Close()` does, and then runs the action.
  void CloseOnClick(const engine::Ref<engine::Button>& button, std::function<void()> action = {});

 private:
  // An earlier one, such as the screen whose rules this is. Two sounds at once would be an echo.
  bool OpensWithAnother() const;

  audio::SoundEventReference shownSound;
  audio::SoundEventReference hiddenSound;
  bool noAudio = false;
  engine::OptionalRef<engine::Button> closeButton;
  std::vector<engine::Ref<engine::Button>> closeButtons;
  bool isClosingInProgress = false;
  bool closedByButton = false;
  base::TaskSource<> showInitiation;
  base::TaskSource<> showCompletion;
  base::TaskSource<> hideInitiation;
  base::TaskSource<> hideCompletion;
};

// Ends when the popup's object is gone; at once for none.
base::Routine WaitToBeClosed(engine::Ref<OstrelPopupController> popup);
// Finishes as the popup starts to close.
framework::IAsync<> WaitToBeClosedAsync(const engine::Ref<OstrelPopupController>& popup);

}  // namespace ui
