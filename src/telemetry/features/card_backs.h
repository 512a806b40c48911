/*
 * Declares the card back GUI events, stateless calls that report through the tracking service
 * passed in.
 */
#pragma once

#include <cstdint>
#include <string_view>

#include "rules/economy/item_type.h"
#include "telemetry/gui_ids.h"
#include "telemetry/tracking_service.h"

namespace telemetry {

// The only one here that lets the caller choose place and element.
void TrackCardBackGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element, bool showsBadge);

// The count goes out as it is given, zero included.
void TrackCardBackPopup(ITrackingService& tracking, int32_t newUnseenCardBacks);
void TrackCardBackPopupScroll(ITrackingService& tracking);
void TrackCardBackPopupScrollNavigation(ITrackingService& tracking, std::string_view category);
void TrackCardBackPopupCardBackPressed(ITrackingService& tracking, rules::ItemType cardBack);
void TrackCardBackPopupCloseButton(ITrackingService& tracking);

void TrackCardBackInfoPopup(ITrackingService& tracking, rules::ItemType cardBack);
void TrackCardBackEquipped(ITrackingService& tracking, rules::ItemType cardBack);
void TrackCardBackInfoPopupCloseButton(ITrackingService& tracking);

// Sends both counts as given, for example 3 of 10 as points 3 and points_needed 10.
void TrackCardBackPartPopup(ITrackingService& tracking, rules::ItemType cardBack, int32_t collectedParts,
                            int32_t partsNeeded);
void TrackCardBackPartPopupCloseButton(ITrackingService& tracking);

}  // namespace telemetry
