/*
 * Turns tournament and profile events into tracking calls. Each static row holds the callback for
 * one event type, and StandingIn gathers the shared part of the data from the services when the
 * event arrives. The end of a tournament differs: its event carries final values, and these
 * replace the gathered ones before anything is sent.
 */
#include "contracts/levels/level_progression_service.h"
#include "features/tournaments/active_tournament.h"
#include "features/tournaments/leaderboard_tracking.h"
#include "features/tournaments/local_leaderboard.h"
#include "player_data/records/player_records.h"
#include "telemetry/tracking_rows.h"

namespace tournaments {
namespace {

using telemetry::TrackingRow;

LeagueWeek CurrentWeek() {
  const LeaguesTournamentService& leagues = Services::LeaguesTournament();
  const LeaguesTournamentSettings& rules = Settings::LeaguesTournament();
  return {.number = static_cast<int32_t>(leagues.CurrentLeague()),
          .tierName = base::TextOf(leagues.CurrentLeague()),
          .promotionSlots = rules.promotionSlots,
          .demotionSlots = rules.demotionSlots,
          .playersPerLeague = rules.playersPerLeague,
          .startSeconds = leagues.Time().StartSecond(),
          .endSeconds = leagues.Time().EndSecond()};
}

// Describes the present moment, not that of the event: rank, row stars and id come from whatever
// the services hold now. Callers with older facts must overwrite them afterwards.
LeaderboardStanding StandingIn(TournamentType type) {
  const ILocalLeaderboardService& leaderboard = Services::LocalLeaderboard();
  LeaderboardStanding standing;
  standing.levelOrdinal = Services::CurrentLevelProgression().LevelOrdinal();
  standing.stars = StarsOfThePlayer();
  standing.rank = leaderboard.GetPlayerRank();
  for (const LeaderboardEntry& entry : leaderboard.Entries()) standing.starCounts.push_back(entry.starsCount);
  standing.eventId = Services::ActiveTournament().CurrentTournament().Id();
  // Without this the league part keeps its default, as it does for a star tournament.
  if (type == TournamentType::WeeklyLeagues) standing.league = CurrentWeek();
  return standing;
}

const TrackingRow started([](const WeeklyLeaderboardStartedEvent& event) {
  TrackTournamentStarted(Services::Tracking(), StandingIn(event.TournamentType));
});

const TrackingRow finished([](const WeeklyLeaderboardFinishedEvent& event) {
  LeaderboardStanding standing = StandingIn(event.TournamentType);
  // The current tournament may no longer be the one that ended, so rank, star counts and id are
  // taken from the event. Level and own stars remain those of now.
  standing.rank = event.FinalPlayerRank;
  standing.starCounts.assign(event.FinalStarCounts.begin(), event.FinalStarCounts.end());
  standing.eventId = event.TournamentId;
  const bool isRewarded = !Services::LeaguesTournament().GetRewardByRank(event.FinalPlayerRank).Rewards.empty();
  TrackTournamentFinished(Services::Tracking(), standing, isRewarded);
});

const TrackingRow ranked([](const LeaderboardPlayerRankUpdatedEvent& event) {
  TrackLeaderboardPlayerRankUpdated(Services::Tracking(), StandingIn(event.TournamentType),
                                    base::TextOf(event.RankUpdateReason));
});

const TrackingRow renamed([](const profile::PlayerNameModified& event) {
  // A freshly built record supplies the default name; an old name equal to it counts as none.
  const bool hadNoName = event.OldName == player_data::PlayerCustomizationData().Name;
  TrackPlayerNameModified(Services::Tracking(), StandingIn(TournamentType::WeeklyChallenge), hadNoName);
});

}  // namespace
}  // namespace tournaments
