/*
 * Turns a leaderboard standing into telemetry events. LeaderboardEvent fills the places that the
 * events share, and each public function adds its own at fixed places before sending. A standing
 * with a league gives version 2 of the event, one without gives version 1.
 */
#include "features/tournaments/leaderboard_tracking.h"

#include "telemetry/details.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/joined.h"

namespace tournaments {
namespace {

constexpr size_t starCountsOfALeague = 10;
constexpr int32_t highestLeague = 4;

std::string GetLeaderboardStarsForTracking(const LeaderboardStanding& standing) {
  std::vector<int64_t> counts = standing.starCounts;
  // Works on a copy, so the standing keeps its full list. Twelve counts become the first ten; a
  // shorter list isn't filled up.
  if (standing.league && counts.size() > starCountsOfALeague) counts.resize(starCountsOfALeague);
  return telemetry::Listed(counts);
}

// With 30 players and 5 slots each way, ranks 1 to 5 are promoted, 26 to 30 demoted, and the rest
// stay. Nobody rises from league 4 or falls from league 0.
std::string_view LeagueMove(const LeagueWeek& league, int32_t rank) {
  if (rank <= league.promotionSlots && league.number < highestLeague) return "promotion";
  if (rank > league.playersPerLeague - league.demotionSlots && league.number > 0) return "demotion";
  return "stay";
}

telemetry::Generic LeaderboardEvent(std::string_view trigger, const LeaderboardStanding& standing) {
  telemetry::Generic event("leaderboards", trigger, standing.league ? 2 : 1);
  event.With({standing.levelOrdinal, standing.stars, standing.rank, GetLeaderboardStarsForTracking(standing)});
  if (const auto& league = standing.league) {
    // Seven values from place 8 on fill places 8 to 14, just before the event's id at 15. Another
    // value here would run into it.
    event.At(8, league->tierName)
        .With({league->promotionSlots, league->demotionSlots, league->playersPerLeague - 1})
        .With({telemetry::FormatUnixTimestampToIso8601(league->startSeconds),
               telemetry::FormatUnixTimestampToIso8601(league->endSeconds)})
        .With({league->playersPerLeague});
  }
  return event.At(15, standing.eventId);
}

}  // namespace

void TrackTournamentStarted(telemetry::ITrackingService& tracking, const LeaderboardStanding& standing) {
  LeaderboardEvent("race_started", standing).Track(tracking);
}

void TrackTournamentFinished(telemetry::ITrackingService& tracking, const LeaderboardStanding& standing,
                             bool isRewarded) {
  telemetry::Generic event = LeaderboardEvent("race_ended", standing);
  if (standing.league) event.At(6, LeagueMove(*standing.league, standing.rank)).At(7, isRewarded ? "true" : "false");
  event.Track(tracking);
}

void TrackLeaderboardPlayerRankUpdated(telemetry::ITrackingService& tracking, const LeaderboardStanding& standing,
                                       std::string_view reason) {
  LeaderboardEvent("update", standing).At(5, reason).Track(tracking);
}

void TrackPlayerNameModified(telemetry::ITrackingService& tracking, LeaderboardStanding standing,
                             bool changedFromDefault) {
  // This event has only a first version.
  standing.league.reset();
  // `standing` was taken by value, so only the copy lost its league. Without it the star counts
  // aren't cut either.
  LeaderboardEvent("name_change", standing).At(5, changedFromDefault).Track(tracking);
}

}  // namespace tournaments
