/*
 * Opens a popup over the home screen and slides in the postcard of the area the player is now in.
 */
#include "features/areas/carousel/area_transition_popup.h"

#include "engine/core/registry.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/postcard/area_progression_controller.h"
#include "ui/animation/animation_extensions.h"

namespace areas {

DESCRIBE(AreaTransitionPopup) {
  type.From<OstrelPopupController>().FIELD(nextArea).FIELD(animationPlayer);
}
COMPONENT(AreaTransitionPopup);

engine::Ref<AreaTransitionPopup> AreaTransitionPopup::Open() {
  return ui::PopupManager::Instance().Open<AreaTransitionPopup>(ui::PopupSettings::WithNoOverlayAndNotAnimated());
}

framework::IAsync<> AreaTransitionPopup::AnimateIn() {
  // The progress must have moved on before this call, since the index is read here. The postcard
  // is filled before the clip starts to move it.
  nextArea->InitFromArea(Services::AreaProgression().AreaIndex(), true, true);
  const framework::Async<> played;
  ui::Play(*animationPlayer, [played] { played.Finish(); });
  return played;
}

}  // namespace areas
