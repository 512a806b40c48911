#pragma once
// Steps for tutorials and other routines. More are in engine_support/coroutines/waits.h.

#include "engine_support/coroutines/waits.h"
#include "ui/controls/ostrel_button.h"
#include "ui/popups/popup_manager.h"

namespace ui {

// Until the top-most popup has a T on its root.
template <class T>
class WaitForPopup final : public engine_support::Coroutine {
 public:
  engine::Ref<T> Popup;

 private:
  void Update() override {
    if (const auto root = PopupManager::Instance().TopMostPopupRoot()) Popup = root->template Get<T>();
    if (Popup) Stop();
  }
};

class WaitForOstrelButtonClick final : public engine_support::WaitForSignal {
 public:
  explicit WaitForOstrelButtonClick(const engine::Ref<OstrelButton>& button)
      : WaitForSignal([button](const base::Handler<>& stop) { return button->OnOstrelButtonClick.Subscribe(stop); }) {}
};

}  // namespace ui
