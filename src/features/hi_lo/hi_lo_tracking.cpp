/*
 * Turns a HiLoStanding into tracking events. Each event is built in layers: HiLoEvent gives the
 * values that all share, ProgressEvent adds the player's progress, and the public functions append
 * the last values and send the result. The order of these layers has to match the numbers in the
 * legend that travels with the event.
 */
#include "features/hi_lo/hi_lo_tracking.h"

#include "telemetry/generic_tracking.h"
#include "telemetry/tracking_facts.h"
#include "telemetry/tracking_service.h"

namespace hi_lo {
namespace {

using telemetry::Generic;

// The numbers are the places of the values, so a value added or moved in a With call needs the
// same change here.
constexpr std::string_view startLegend = "{2:'level_ordinal',3:'time_left',4:'wins_per_tier',15:'eventid'}";
constexpr std::string_view endLegend =
    "{2:'level_ordinal',3:'time_left',4:'current_tier',5:'current_round',6:'current_round_milestone',"
    "7:'current_number_tokens',8:'wins_per_tier',15:'eventid'}";
// The outcome takes place 8, which moves the wins per tier to 9; in the end event they are at 8.
constexpr std::string_view attemptLegend =
    "{2:'level_ordinal',3:'time_left',4:'current_tier',5:'current_round',6:'current_round_milestone',"
    "7:'current_number_tokens',8:'won/lost',9:'wins_per_tier',15:'eventid'}";

// The legend takes place 1, so the two values after it fall on 2 and 3.
Generic HiLoEvent(std::string_view trigger, std::string_view legend, const HiLoStanding& standing) {
  return Generic::OfTimedEvent("VuDaZuzuro", trigger, standing.eventId)
      .At(1, legend)
      .With({Services::TrackingFacts().LevelOrdinal(), standing.remaining});
}

// Continues at place 4 and fills up to 7, so the caller's first value is the eighth.
Generic ProgressEvent(std::string_view trigger, std::string_view legend, const HiLoStanding& standing) {
  return HiLoEvent(trigger, legend, standing)
      .With({standing.tier, standing.round, standing.roundMilestone, standing.tokens});
}

}  // namespace

void TrackVuDaZuzuroEventStarted(const HiLoStanding& standing) {
  HiLoEvent("event_start", startLegend, standing).With({standing.winsPerTier}).Track(Services::Tracking());
}

void TrackVuDaZuzuroPlayerStarted(const HiLoStanding& standing) {
  HiLoEvent("player_start", startLegend, standing).With({standing.winsPerTier}).Track(Services::Tracking());
}

void TrackVuDaZuzuroEventEnded(const HiLoStanding& standing) {
  ProgressEvent("event_end", endLegend, standing).With({standing.winsPerTier}).Track(Services::Tracking());
}

void TrackVuDaZuzuroPlayerAttempt(const HiLoStanding& standing, bool wasCorrect) {
  ProgressEvent("player_attempt", attemptLegend, standing)
      .With({wasCorrect ? "WON" : "LOST", standing.winsPerTier})
      .Track(Services::Tracking());
}

}  // namespace hi_lo
