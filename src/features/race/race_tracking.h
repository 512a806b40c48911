#pragma once

#include <string>

#include "telemetry/gui_ids.h"

namespace race {

// Of everything that is shown or pressed in the race.
std::string EpisodeRaceTrackingDetails();
void TrackEpisodeRaceGuiInteraction(telemetry::GuiPlace place, telemetry::GuiElement element);
void TrackEpisodeRaceGameEnd();

}  // namespace race
