/*
 * Reports the episode race, the tug of war and the end-of-content tournament. Race GUI events
 * carry a JSON string made from the standing, while the other events are timed generic events
 * whose values follow the level at argument 1, with the event id at 15. The functions keep no
 * state: the caller passes in the current values, and the level comes from
 * Services::TrackingFacts.
 */
#include "telemetry/features/races.h"

#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_facts.h"

namespace telemetry {
namespace {

// The order of the checks matters: a player who hasn't joined is "n/a" even if the race is running
// or the rank is 1. Only a joined race that has stopped is judged by rank, where 1 gives "won" and
// 2, or an unset 0, gives "lost".
std::string_view StatusOf(const EpisodeRaceStanding& race) {
  if (!race.hasJoined) return "n/a";
  if (race.isRunning) return "ongoing";
  return race.rank == 1 ? "won" : "lost";
}

// Sends opponents rather than players, so a race of 5 gives 4. Tier and opponents take arguments 2
// and 3, and what the callers add starts at 4.
Generic EpisodeRaceEvent(std::string_view trigger, const EpisodeRaceStanding& race) {
  return Generic::OfTimedEvent("episode_race", trigger, race.eventId).With({race.tier, race.players - 1});
}

}  // namespace

// The level isn't in the standing; it is read from the tracking facts at the time of the call.
std::string EpisodeRaceTrackingDetails(const EpisodeRaceStanding& race) {
  return base::JsonObjectBuilder()
      .Add("level", Services::TrackingFacts().LevelOrdinal())
      .Add("race", race.tier)
      .Add("position", race.rank)
      .Add("status", StatusOf(race))
      .ToString();
}

void TrackEpisodeRaceGuiShown(ITrackingService& tracking, GuiPlace place, const EpisodeRaceStanding& race) {
  TrackGuiShown(tracking, place, EpisodeRaceTrackingDetails(race));
}

void TrackEpisodeRaceGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element,
                                    const EpisodeRaceStanding& race) {
  TrackGuiInteraction(tracking, place, element, EpisodeRaceTrackingDetails(race));
}

void TrackEpisodeRaceTournamentStarted(ITrackingService& tracking, const EpisodeRaceStanding& race, int32_t attempt,
                                       int32_t winStreakTarget) {
  EpisodeRaceEvent("race_start", race).With({attempt, winStreakTarget}).Track(tracking);
}

void TrackEpisodeRaceGameEnd(ITrackingService& tracking, const EpisodeRaceStanding& race) {
  EpisodeRaceEvent("gameround", race).With({GetGameRoundId(), race.rank, race.value}).Track(tracking);
}

void TrackEpisodeRaceTournamentFinished(ITrackingService& tracking, const EpisodeRaceStanding& race) {
  EpisodeRaceEvent("race_end", race).With({race.rank, race.value}).Track(tracking);
}

// TextOf turns the time left into text here, so the whole-second conversion that Argument applies
// to a TimeSpan isn't used.
void TrackTugOfWarJoined(ITrackingService& tracking, base::TimeSpan remaining, std::string_view teamName,
                         std::string_view opponentTeamName, int32_t participants, int64_t id) {
  Generic::OfTimedEvent("tug_war", "war_start", id)
      .With({base::TextOf(remaining), teamName, opponentTeamName, participants})
      .Track(tracking);
}

void TrackTugOfWarPlayerScored(ITrackingService& tracking, base::TimeSpan remaining, int32_t pointsAdded,
                               const TugOfWarStanding& war) {
  Generic::OfTimedEvent("tug_war", "war_addition", war.id)
      .With({base::TextOf(remaining), pointsAdded, war.teamScore, war.opponentScore, war.positionInTeam})
      .Track(tracking);
}

void TrackTugOfWarEnded(ITrackingService& tracking, const TugOfWarStanding& war) {
  Generic::OfTimedEvent("tug_war", "war_end", war.id)
      .With({war.teamScore, war.opponentScore, war.positionInTeam})
      .Track(tracking);
}

// The TimeSpan goes in directly here and so is sent as whole seconds.
void TrackEndOfContentStarted(ITrackingService& tracking, int64_t eventId, base::TimeSpan remaining,
                              int32_t opponents) {
  Generic::OfTimedEvent("endofcontentevent", "event_start", eventId).With({remaining, opponents}).Track(tracking);
}

void TrackEndOfContentEnded(ITrackingService& tracking, const EndOfContentStanding& standing) {
  Generic::OfTimedEvent("endofcontentevent", "event_end", standing.eventId)
      .With({standing.pointsTotal, standing.position})
      .Track(tracking);
}

void TrackEndOfContentCrownsWon(ITrackingService& tracking, const EndOfContentStanding& standing, int64_t gameRoundId,
                                base::TimeSpan remaining, int32_t pointsAdded) {
  Generic::OfTimedEvent("endofcontentevent", "crown_won", standing.eventId)
      .With({gameRoundId, remaining, pointsAdded, standing.pointsTotal, standing.position})
      .Track(tracking);
}

}  // namespace telemetry
