/*
 * Turns what the player sees and presses around card backs into GUI events. Each function passes a
 * place, and for presses an element, to TrackGuiShown or TrackGuiInteraction. Details are built
 * with TrackingBuilder and handed over as a string; where there is nothing to add, std::nullopt
 * goes instead. No state is kept here between calls.
 */
#include "telemetry/features/card_backs.h"

#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_builder.h"

namespace telemetry {
namespace {

// Shared by the events about one card back, so that they name it by the same property, the numeric
// value of its item type. Renumbering rules::ItemType would change what is reported.
TrackingBuilder About(rules::ItemType cardBack) {
  return TrackingBuilder().WithProperty("deck_id", static_cast<int64_t>(cardBack));
}

}  // namespace

// Place and element come from the caller here, while the popup functions below fix their own. The
// badge flag goes out as text, not as a bool.
void TrackCardBackGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element, bool showsBadge) {
  TrackGuiInteraction(tracking, place, element,
                      TrackingBuilder().WithProperty("badge", base::TextOf(showsBadge)).ToString());
}

void TrackCardBackPopup(ITrackingService& tracking, int32_t newUnseenCardBacks) {
  TrackGuiShown(tracking, GuiPlace::CardBackPopup,
                TrackingBuilder().WithProperty("num_new", newUnseenCardBacks).ToString());
}

void TrackCardBackPopupScroll(ITrackingService& tracking) {
  TrackGuiInteraction(tracking, GuiPlace::CardBackPopup, GuiElement::FingerScroll, std::nullopt);
}

void TrackCardBackPopupScrollNavigation(ITrackingService& tracking, std::string_view category) {
  TrackGuiInteraction(tracking, GuiPlace::CardBackPopup, GuiElement::NavigationButton,
                      TrackingBuilder().WithProperty("tab_name", category).ToString());
}

void TrackCardBackPopupCardBackPressed(ITrackingService& tracking, rules::ItemType cardBack) {
  TrackGuiInteraction(tracking, GuiPlace::CardBackPopup, GuiElement::CardBack, About(cardBack).ToString());
}

void TrackCardBackPopupCloseButton(ITrackingService& tracking) {
  TrackGuiInteraction(tracking, GuiPlace::CardBackPopup, GuiElement::CloseButton, std::nullopt);
}

void TrackCardBackInfoPopup(ITrackingService& tracking, rules::ItemType cardBack) {
  TrackGuiShown(tracking, GuiPlace::CardBackInfoPopup, About(cardBack).ToString());
}

void TrackCardBackEquipped(ITrackingService& tracking, rules::ItemType cardBack) {
  TrackGuiInteraction(tracking, GuiPlace::CardBackInfoPopup, GuiElement::EquipButton, About(cardBack).ToString());
}

void TrackCardBackInfoPopupCloseButton(ITrackingService& tracking) {
  TrackGuiInteraction(tracking, GuiPlace::CardBackInfoPopup, GuiElement::CloseButton, std::nullopt);
}

void TrackCardBackPartPopup(ITrackingService& tracking, rules::ItemType cardBack, int32_t collectedParts,
                            int32_t partsNeeded) {
  // A named builder lets the two counts join the deck_id property before ToString is called.
  TrackingBuilder details = About(cardBack);
  details.WithProperty("points", collectedParts).WithProperty("points_needed", partsNeeded);
  TrackGuiShown(tracking, GuiPlace::CardBackInfoPopup, details.ToString());
}

void TrackCardBackPartPopupCloseButton(ITrackingService& tracking) {
  TrackGuiInteraction(tracking, GuiPlace::RewardsPopup, GuiElement::CloseButton, std::nullopt);
}

}  // namespace telemetry
