/*
 * Sends the start, the end and the scoring of an end-of-content event as timed generic events.
 * OfTimedEvent puts the level at argument 1 and the event id at 15, so the values given to With
 * start at argument 2.
 */
#include "telemetry/features/end_of_content.h"

#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_facts.h"

namespace telemetry {

void TrackEndOfContentStarted(ITrackingService& tracking, int64_t eventId, base::TimeSpan remaining,
                              int32_t opponents) {
  Generic::OfTimedEvent("endofcontentevent", "event_start", eventId).With({remaining, opponents}).Track(tracking);
}

void TrackEndOfContentEnded(ITrackingService& tracking, const EndOfContentStanding& standing) {
  Generic::OfTimedEvent("endofcontentevent", "event_end", standing.eventId)
      .With({standing.pointsTotal, standing.position})
      .Track(tracking);
}

// Arguments 2 to 6 are the round, the seconds left, the points added, then the total and the
// position.
void TrackEndOfContentCrownsWon(ITrackingService& tracking, const EndOfContentStanding& standing, int64_t gameRoundId,
                                base::TimeSpan remaining, int32_t pointsAdded) {
  Generic::OfTimedEvent("endofcontentevent", "crown_won", standing.eventId)
      .With({gameRoundId, remaining, pointsAdded, standing.pointsTotal, standing.position})
      .Track(tracking);
}

}  // namespace telemetry
