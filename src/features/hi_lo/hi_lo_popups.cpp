/*
 * Runs the event's two popups: the invitation with its Play button, and the rules. Play records
 * the invitation as seen and hands over to the service, which loads the scene. Both popups close
 * when the event's end is published, and the invitation takes the rules down with it.
 */
#include "features/hi_lo/hi_lo_popups.h"

#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/hi_lo/hi_lo_service.h"
#include "kit/views/time_tag.h"
#include "telemetry/gui_tracking.h"

namespace hi_lo {

DESCRIBE(VuDaZuzuroStartPopupController) {
  type.From<kit::Popup>().FIELD(playButton).FIELD(infoButton).FIELD(timeTag);
}
COMPONENT(VuDaZuzuroStartPopupController);

engine::Ref<ui::OstrelPopupController> VuDaZuzuroStartPopupController::Open() {
  return ui::PopupManager::Instance().Open<VuDaZuzuroStartPopupController>("hi_lo/hi_lo_start_popup");
}

void VuDaZuzuroStartPopupController::OnOpened() {
  timeTag->Follow([] { return Services::HiLo().CurrentRemainingTime(); });
  // Not only at the event's end: this popup holds the queue in which the leftovers wait.
  Own(timeTag->Ended.Subscribe([this] { Close(); }));
  CloseOn<VuDaZuzuroEndedEvent>();
  OnClick(playButton, [this] { Play(); });
  OnClick(infoButton, [] { VuDaZuzuroInfoPopupController::Open(); });
}

// The rules may stand in front of it when the event ends.
void VuDaZuzuroStartPopupController::OnClosing(bool /*isCloseButtonClicked*/) {
  if (const auto rules = ui::PopupManager::Instance().Find<VuDaZuzuroInfoPopupController>()) rules->Close();
}

void VuDaZuzuroStartPopupController::Play() {
  VuDaZuzuroService& game = Services::HiLo();
  playButton->SetInteractable(false);
  Close();
  TrackVuDaZuzuroPlayerStarted(game.Standing());
  // This must come before the load: while the popup counts as unseen, LoadCurrentEvent can find it
  // due and open it again instead of the scene. If the event has run out by now,
  // TryLoadCurrentEvent does nothing.
  game.MarkStartPopupAsSeen();
  game.TryLoadCurrentEvent();
}

COMPONENT(VuDaZuzuroInfoPopupController);

void VuDaZuzuroInfoPopupController::Open() {
  telemetry::TrackGuiInteraction(Services::Tracking(), telemetry::GuiPlace::VuDaZuzuroInfo,
                                 telemetry::GuiElement::InfoButton, {});
  InfoPopup::Open("hi_lo/hi_lo_info_popup");
}

void VuDaZuzuroInfoPopupController::OnOpened() {
  InfoPopup::OnOpened();
  CloseOn<VuDaZuzuroEndedEvent>();
}

}  // namespace hi_lo
