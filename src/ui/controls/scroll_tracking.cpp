#include "base/errors.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_rows.h"
#include "ui/controls/scrollable_list_view.h"

namespace ui {
namespace {

using namespace telemetry;

std::string GetTrackingDetailsForGuiPlace(GuiPlace place) {
  for (const ScrollDetails* entry : ScrollDetails::All()) {
    if (entry->place == place) return entry->details();
  }
  throw base::NotSupportedError("Tracking details for " + base::TextOf(place) + " is not supported.");
}

const TrackingRow scrolled([](const UiScrollEvent& event) {
  if (event.guiPlace == GuiPlace::NoTracking) return;
  TrackGuiInteraction(Services::Tracking(), event.guiPlace, GuiElement::FingerScroll,
                      GetTrackingDetailsForGuiPlace(event.guiPlace));
});

}  // namespace
}  // namespace ui
