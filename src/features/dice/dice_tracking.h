/*
 * Declares the reports that the dice event sends; apart from presses, they read the event's state
 * when called, so their place in the caller matters.
 */
#pragma once

#include <string_view>

#include "telemetry/gui_ids.h"

namespace dice::tracking {

void TrackLifecycleEvent(std::string_view trigger, std::string_view status);
void TrackGameplayEvent(std::string_view trigger, int32_t roll);
void TrackAutoRollStart();
void TrackAutoRollEnd(std::string_view stopReason);
// In the scene.
void TrackPress(telemetry::GuiElement element);
void TrackTutorialStep(int32_t step, std::string_view name, telemetry::GuiPlace screen);

}  // namespace dice::tracking
