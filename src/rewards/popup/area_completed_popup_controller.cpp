/*
 * Opens the popup for a completed area and plays its intro on request; showing it doesn't start
 * the animation.
 */
#include "rewards/popup/area_completed_popup_controller.h"

#include "engine/core/registry.h"
#include "ui/animation/animation_extensions.h"

namespace rewards {

DESCRIBE(AreaCompletedPopupController) {
  type.From<OstrelPopupController>().FIELD(animationPlayer);
}
COMPONENT(AreaCompletedPopupController);

engine::Ref<AreaCompletedPopupController> AreaCompletedPopupController::Show() {
  return ui::PopupManager::Instance().Open<AreaCompletedPopupController>(
      ui::PopupSettings::WithNoOverlayAndNotAnimated());
}

framework::IAsync<> AreaCompletedPopupController::PlayIntroAnimation() {
  const framework::Async<> played;
  // The callback holds its own copy, since this method has returned by the time the clip ends.
  ui::Play(*animationPlayer, [played] { played.Finish(); });
  return played;
}

}  // namespace rewards
