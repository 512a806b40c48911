/*
 * Tags popups with an empty component and later closes the open ones without it.
 */
#include "ui/popups/unasked.h"

#include "ui/popups/ostrel_popup_controller.h"

namespace ui {
namespace {

class Unasked final : public engine::Component {};

}  // namespace

void MarkAsUnasked(engine::SceneObject& popup) {
  popup.Add<Unasked>();
}

void CloseWhatThePlayerHasOpened() {
  // The list is a copy, so closing popups in the loop can't disturb it.
  for (const engine::Ref<engine::Component>& popup : PopupManager::Instance().ActivePopups()) {
    const auto controller = popup.As<OstrelPopupController>();
    if (controller && !controller->Get<Unasked>()) controller->Close();
  }
}

}  // namespace ui
