/*
 * Reports what the player sees and presses around the card backs. Some reports are plain calls,
 * others come from rows that listen for events, such as the CardBackInspectEvent that CardBackView
 * publishes. All of them end in TrackShown or TrackPress, which pass them to the tracking service.
 */
#include "features/card_backs/card_back_tracking.h"

#include "contracts/features/feature_events.h"
#include "features/card_backs/card_back_view.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_builder.h"
#include "telemetry/tracking_rows.h"

namespace card_backs {
namespace {

using telemetry::GuiElement;
using telemetry::GuiPlace;
using telemetry::TrackingBuilder;

TrackingBuilder About(CardBackType cardBack) {
  // The back goes out as the number of its enumerator, so renumbering the type would change the
  // meaning of data already gathered.
  return TrackingBuilder().WithProperty("deck_id", static_cast<int64_t>(cardBack));
}

void TrackShown(GuiPlace place, const TrackingBuilder& details) {
  telemetry::TrackGuiShown(Services::Tracking(), place, details.ToString());
}

void TrackPress(GuiPlace place, GuiElement element, const base::OptionalText& details = {}) {
  telemetry::TrackGuiInteraction(Services::Tracking(), place, element, details);
}

// The parameter type of the function decides which event the row reports.
const telemetry::TrackingRow inspected([](const CardBackInspectEvent& event) {
  TrackPress(GuiPlace::CardBackPopup, GuiElement::CardBack, About(event.CardBackType).ToString());
});

const telemetry::TrackingRow equipped([](const CardBackEquippedEvent& event) {
  TrackPress(GuiPlace::CardBackInfoPopup, GuiElement::EquipButton, About(event.CardBackType).ToString());
});

}  // namespace

void TrackCardBackGuiInteraction(GuiElement tile) {
  TrackPress(GuiPlace::AllCollectionsPopUp, tile,
             TrackingBuilder().WithProperty("badge", base::TextOf(HasNewCardBacks())).ToString());
}

void TrackCardBackPopup() {
  // Has to run before MarkCardBacksAsSeen, after which the count is 0.
  TrackShown(GuiPlace::CardBackPopup, TrackingBuilder().WithProperty("num_new", NewCardBacksCount()));
}

void TrackCardBackPopupScroll() {
  TrackPress(GuiPlace::CardBackPopup, GuiElement::FingerScroll);
}

void TrackCardBackPopupScrollNavigation(CardBackCategory category) {
  TrackPress(GuiPlace::CardBackPopup, GuiElement::NavigationButton,
             TrackingBuilder().WithProperty("tab_name", base::TextOf(category)).ToString());
}

void TrackCardBackInfoPopup(CardBackType cardBack) {
  TrackShown(GuiPlace::CardBackInfoPopup, About(cardBack));
}

void TrackCardBackPartPopup(CardBackType cardBack) {
  // Reported under the same place as TrackCardBackInfoPopup; only the two points properties tell
  // them apart. For 2 parts out of 5 they are 2 and 5.
  TrackingBuilder details = About(cardBack);
  details.WithProperty("points", int64_t{Services::CardBacks().CardBackPartsCollected(cardBack)});
  details.WithProperty("points_needed", int64_t{Services::CardBacks().PartsNeeded(cardBack)});
  TrackShown(GuiPlace::CardBackInfoPopup, details);
}

void TrackClosing(GuiPlace popup) {
  TrackPress(popup, GuiElement::CloseButton);
}

}  // namespace card_backs
