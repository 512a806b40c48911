/*
 * Declares event calls that all take one HiLoStanding, which the caller fills before the call.
 */
#pragma once

#include <cstdint>
#include <string>

#include "base/time.h"
#include "telemetry/tracking_service.h"

namespace telemetry {

struct HiLoStanding {
  int64_t eventId = 0;
  // Relies on the default constructor of base::TimeSpan, where the numbers are set to zero here.
  base::TimeSpan remaining;
  std::string winsPerTier;
  int32_t tier = 0;
  int32_t round = 0;
  int32_t roundMilestone = 0;
  int64_t tokens = 0;
};

void TrackVuDaZuzuroEventStarted(ITrackingService& tracking, const HiLoStanding& standing);
void TrackVuDaZuzuroPlayerStarted(ITrackingService& tracking, const HiLoStanding& standing);
void TrackVuDaZuzuroEventEnded(ITrackingService& tracking, const HiLoStanding& standing);
// The result is passed separately, as the standing has no field for it.
void TrackVuDaZuzuroPlayerAttempt(ITrackingService& tracking, const HiLoStanding& standing, bool wasCorrect);

}  // namespace telemetry
