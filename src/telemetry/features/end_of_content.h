/*
 * Declares the end-of-content events, with the standing that the ended and crowns-won events
 * share.
 */
#pragma once
// The end-of-content tournament.

#include <cstdint>
#include <string>
#include <string_view>

#include "base/time.h"
#include "telemetry/gui_ids.h"
#include "telemetry/tracking_service.h"

namespace telemetry {

// The start event takes a bare id instead, as it sends no points or position.
struct EndOfContentStanding {
  int64_t eventId = 0;
  // Sent beside the points just added when crowns are won.
  int32_t pointsTotal = 0;
  int32_t position = 0;
};

void TrackEndOfContentStarted(ITrackingService& tracking, int64_t eventId, base::TimeSpan remaining, int32_t opponents);
void TrackEndOfContentEnded(ITrackingService& tracking, const EndOfContentStanding& standing);
void TrackEndOfContentCrownsWon(ITrackingService& tracking, const EndOfContentStanding& standing, int64_t gameRoundId,
                                base::TimeSpan remaining, int32_t pointsAdded);

}  // namespace telemetry
