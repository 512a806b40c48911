#pragma once
// The rows that follow a live-ops event: the model's state in front, the player's level and coins at the end.

#include "liveops/liveops_model.h"
#include "telemetry/generic_tracking.h"

namespace liveops {

// `names` says what stands between the two, at the positions from 6 to 13.
telemetry::Generic BeginEvent(std::string_view trigger, const ILiveopsModel& model, std::string_view names);
void SendEvent(telemetry::Generic& event);

}  // namespace liveops
