/*
 * Shows one page at a time and moves forward with each press of the button, until a press on the
 * last page closes the popup. Presses and shown pages are both tracked, and StreaksInformation is
 * the way in for the rest of the game.
 */
#include "features/tournaments/screens/streaks_popup.h"

#include "base/json_text.h"
#include "engine/core/registry.h"
#include "engine/input/ui_events.h"
#include "engine/widgets/button.h"
#include "telemetry/gui_tracking.h"

namespace tournaments {

using telemetry::GuiElement;
using telemetry::GuiPlace;

DESCRIBE(StreaksPopup) {
  type.From<Popup>().FIELD(pages).FIELD(nextButton).FIELD(nextButtonText);
}
COMPONENT(StreaksPopup);

void StreaksPopup::OnOpened() {
  OnClick(nextButton, [this] { Proceed(); });
  ShowCurrentPage();
}

void StreaksPopup::Proceed() {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::StreakPopup, GuiElement::ContinueButton, {});
  // With 3 pages the index goes from 0 to 1 to 2, and the third press makes it 3 and closes.
  // Returning here keeps ShowCurrentPage from hiding every page.
  if (++currentPage >= pages.size()) return Close();
  ShowCurrentPage();
  engine::UiEvents::BeginAnew();
}

void StreaksPopup::ShowCurrentPage() {
  for (size_t index = 0; index < pages.size(); ++index) pages[index]->SetActive(index == currentPage);
  // Nothing sets the text back, which is enough because pages only go forward.
  if (currentPage + 1 == pages.size()) nextButtonText->SetKey("General.Button.GotIt");
  // The index counts from 0 and the tracked page from 1.
  const std::string details = base::JsonObjectBuilder().Add("page", static_cast<int64_t>(currentPage) + 1).ToString();
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::StreakPopup, details);
}

void StreaksInformation::OpenStreaksPopup() {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::CoreScreen, GuiElement::StreakPopupButton, {});
  ui::PopupManager::Instance().Open<StreaksPopup>();
}

}  // namespace tournaments
