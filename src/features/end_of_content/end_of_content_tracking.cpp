/*
 * Reports the event to telemetry in two ways: as timed events for start, end and won crowns, and
 * as JSON details that the popups attach to their own tracking. The start and end events leave
 * through two file-level rows that handle tournament events, while won crowns need a direct call
 * to TrackCrownsWon. Apart from the rewards details, which come from a stored result, the id, rank
 * and remaining time are read from the service at the moment of the call, so the service must
 * still describe the right week then.
 */
#include "features/end_of_content/end_of_content_tracking.h"

#include "contracts/session/end_game_data.h"
#include "features/end_of_content/end_of_content_service.h"
#include "telemetry/details.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/tracking_rows.h"

namespace end_of_content {
namespace {

using base::JsonObjectBuilder;

const IEndOfContentService& Week() {
  return Services::EndOfContentService();
}

// A copy of the player's state, so that TrackCrownsWon can raise the points before sending without
// touching the service.
struct EndOfContentStanding {
  int64_t eventId = 0;
  int32_t pointsTotal = 0;
  int32_t position = 0;
};

EndOfContentStanding Standing() {
  // The order must follow the fields. Points and position share a type, so a swap would still
  // compile and send them exchanged.
  return {Week().Id(), Week().PlayerValue(), Week().PlayerRank()};
}

JsonObjectBuilder WithLevel() {
  return JsonObjectBuilder().Add("level", base::TextOf(Services::CurrentLevelProgression().LevelOrdinal()));
}

// Level and time go out as text, the time in whole seconds, while the callers add ids, ranks and
// scores as they are.
JsonObjectBuilder WithLevelAndTime() {
  return WithLevel().Add("timeleft", base::TextOf(telemetry::WholeSeconds(Week().Time().Remaining())));
}

void TrackEndOfContentStarted(int64_t eventId, base::TimeSpan remaining, int32_t opponents) {
  telemetry::Generic::OfTimedEvent("endofcontentevent", "event_start", eventId)
      .With({remaining, opponents})
      .Track(Services::Tracking());
}

void TrackEndOfContentEnded(const EndOfContentStanding& standing) {
  telemetry::Generic::OfTimedEvent("endofcontentevent", "event_end", standing.eventId)
      .With({standing.pointsTotal, standing.position})
      .Track(Services::Tracking());
}

void TrackEndOfContentCrownsWon(const EndOfContentStanding& standing, int64_t gameRoundId, base::TimeSpan remaining,
                                int32_t pointsAdded) {
  // The values carry no names here, so their order is what tells them apart. The total in the
  // standing is expected to include pointsAdded already.
  telemetry::Generic::OfTimedEvent("endofcontentevent", "crown_won", standing.eventId)
      .With({gameRoundId, remaining, pointsAdded, standing.pointsTotal, standing.position})
      .Track(Services::Tracking());
}

const telemetry::TrackingRow started([](const EndOfContentTournamentStartedEvent&) {
  // The opponents figure is the configured tournament size, not a count of the rows on a board.
  TrackEndOfContentStarted(Week().Id(), Week().Time().Remaining(),
                           Settings::EndOfContentSettings().numberOfTournamentPlayers);
});

const telemetry::TrackingRow rewarded([](const EndOfContentTournamentRewardedEvent&) {
  // The standing is read while the rewarded event is handled, so the service must still hold the
  // finished week's id, points and rank.
  TrackEndOfContentEnded(Standing());
});

}  // namespace

std::string LevelsCompletedPopupDetails() {
  return WithLevel().Add("screen", "congrats").Add("eventId", Week().Id()).ToString();
}

std::string StartPopupDetails() {
  return WithLevel().Add("screen", "start").Add("eventId", Week().Id()).ToString();
}

std::string LeaderboardPopupDetails() {
  const auto [eventId, score, position] = Standing();
  return WithLevelAndTime().Add("position", position).Add("score", score).Add("eventId", eventId).ToString();
}

std::string InfoPopupDetails() {
  return WithLevelAndTime().Add("screen", "tutorial").Add("eventId", Week().Id()).ToString();
}

std::string RewardsPopupDetails(const WeekResult& result) {
  return JsonObjectBuilder()
      .Add("feature", "EndOfContentEvent")
      .Add("position", result.rank)
      .Add("eventId", result.eventId)
      .ToString();
}

void TrackCrownsWon(const session::EndGameData& game) {
  EndOfContentStanding standing = Standing();
  // The service still has the old total: with 10 points and 3 crowns in this game, 13 is sent as
  // the total and 3 as added. The position stays the rank from before these crowns.
  standing.pointsTotal += game.Crowns();
  TrackEndOfContentCrownsWon(standing, game.GameRoundId, Week().Time().Remaining(), game.Crowns());
}

}  // namespace end_of_content
