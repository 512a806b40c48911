/*
 * The analytics calls of the globe-trotting event, made by its popups as the player acts.
 */
#pragma once

#include <string>

#include "telemetry/gui_ids.h"

namespace globe_trotting::GlobeTrottingTracking {

// The values index a table of event names in TrackGenericEvent, so order matters here.
enum class TriggerName { Start, Enter, Lost, End };
enum class Screen { Meta, Event };

// "Regular", or in hard mode "Extended".
std::string Skin();

void TrackGenericEvent(TriggerName trigger);
void TrackTutorialStep(Screen screen, int32_t stepId);
void TrackPopupGuiShown();
void TrackExtensionUnlockedGuiShown();
void TrackWidgetGuiInteraction(bool isBadgeActive);
// Without details.
void TrackPress(telemetry::GuiPlace place, telemetry::GuiElement element);

}  // namespace globe_trotting::GlobeTrottingTracking
