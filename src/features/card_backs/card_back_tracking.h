#pragma once

#include "features/card_backs/card_back_service.h"
#include "telemetry/gui_ids.h"

namespace card_backs {

// A tile of the collections popup. Each reports the badge of the card backs.
void TrackCardBackGuiInteraction(telemetry::GuiElement tile);

void TrackCardBackPopup();
void TrackCardBackPopupScroll();
void TrackCardBackPopupScrollNavigation(CardBackCategory category);
void TrackCardBackInfoPopup(CardBackType cardBack);
void TrackCardBackPartPopup(CardBackType cardBack);
void TrackClosing(telemetry::GuiPlace popup);

}  // namespace card_backs
