#include "features/end_of_content/end_of_content_tracking.h"

#include "contracts/session/end_game_data.h"
#include "features/end_of_content/end_of_content_service.h"
#include "telemetry/details.h"
#include "telemetry/features/end_of_content.h"
#include "telemetry/tracking_rows.h"

namespace end_of_content {
namespace {

using base::JsonObjectBuilder;

const IEndOfContentService& Week() {
  return Services::EndOfContentService();
}

telemetry::EndOfContentStanding Standing() {
  return {Week().Id(), Week().PlayerValue(), Week().PlayerRank()};
}

JsonObjectBuilder WithLevel() {
  return JsonObjectBuilder().Add("level", base::TextOf(Services::CurrentLevelProgression().LevelOrdinal()));
}

JsonObjectBuilder WithLevelAndTime() {
  return WithLevel().Add("timeleft", base::TextOf(telemetry::WholeSeconds(Week().Time().Remaining())));
}

const telemetry::TrackingRow started([](const EndOfContentTournamentStartedEvent&) {
  telemetry::TrackEndOfContentStarted(Services::Tracking(), Week().Id(), Week().Time().Remaining(),
                                      Settings::EndOfContentSettings().numberOfTournamentPlayers);
});

const telemetry::TrackingRow rewarded([](const EndOfContentTournamentRewardedEvent&) {
  telemetry::TrackEndOfContentEnded(Services::Tracking(), Standing());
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
  telemetry::EndOfContentStanding standing = Standing();
  standing.pointsTotal += game.Crowns();
  telemetry::TrackEndOfContentCrownsWon(Services::Tracking(), standing, game.GameRoundId, Week().Time().Remaining(),
                                        game.Crowns());
}

}  // namespace end_of_content
