/*
 * Shows the globe-trotting event as a button on the home screen, with its time left, news and
 * progress, and opens the current popup when pressed.
 */
#include "engine/core/registry.h"
#include "features/globe_trotting/globe_trotting_service.h"
#include "features/globe_trotting/globe_trotting_tracking.h"
#include "features/globe_trotting/journey_popup.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"

namespace globe_trotting {

namespace Tracking = GlobeTrottingTracking;

class GlobeTrottingButton final : public kit::HomeButton {
 private:
  std::optional<Look> CurrentLook() const override {
    const GlobeTrottingService& globe = Services::GlobeTrottingService();
    // Without an ongoing event there is no look, and the event's values below are not read.
    if (!globe.EventOngoing()) return {};
    return Look{
        .timeLeft = globe.TimeLeft(), .hasNews = globe.HasMilestoneRewards(), .share = globe.GetJourneyProgressRatio()};
  }

  void OnPressed() override {
    // Both reports come before the popup opens, so they describe the rewards as they stood at the
    // press.
    Tracking::TrackGenericEvent(Tracking::TriggerName::Enter);
    Tracking::TrackWidgetGuiInteraction(Services::GlobeTrottingService().HasMilestoneRewards());
    GlobeTrottingPopupBase::OpenCurrent();
  }
};
COMPONENT(GlobeTrottingButton);

namespace {

const kit::HomeWidget widget(kit::HomePlace::GlobeTrotting, "globe_trotting/globe_trotting_button");

}  // namespace
}  // namespace globe_trotting
