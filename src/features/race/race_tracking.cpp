/*
 * Sends the race's analytics. Two static rows listen for the tournament's start and finish events,
 * while the game end and the GUI interactions are reported by direct calls. The race's own events
 * go through Track, which puts the tier and the number of opponents before the values of the
 * event. GUI interactions take another way and carry a JSON description of the race instead.
 */
#include "features/race/race_tracking.h"

#include "contracts/features/feature_events.h"
#include "features/race/race.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_facts.h"
#include "telemetry/tracking_rows.h"

namespace race {
namespace {

// Whether the player has joined is asked first, so an event they stay out of never counts as lost.
// After that, a race that isn't running is won at rank 1 alone: rank 2 gives "lost".
std::string_view TrackedStatus(const IEpisodeRaceTournament& race) {
  if (!Services::EpisodeRaceEvent().HasPlayerJoinedEvent()) return "n/a";
  if (race.IsTournamentStarted()) return "ongoing";
  return race.PlayerRank() == 1 ? "won" : "lost";
}

void Track(std::string_view trigger, std::initializer_list<telemetry::Argument> values) {
  const EpisodeRaceTierSettingsData& tier = Services::EpisodeRaceTournament().TierSettings();
  // The arguments keep this order, the shared ones first. With numPlayers at 5 the second of them
  // is 4.
  telemetry::Generic::OfTimedEvent("episode_race", trigger, Services::EpisodeRaceEvent().Id())
      .With({tier.tier, tier.numPlayers - 1})
      .With(values)
      .Track(Services::Tracking());
}

const telemetry::TrackingRow started([](const EpisodeRaceTournamentStartedEvent& start) {
  Track("race_start", {start.Tournament->NumberOfRacesStarted(), start.Tournament->TierSettings().levelsWinStreak});
});

const telemetry::TrackingRow finished([](const EpisodeRaceTournamentFinishedEvent& finish) {
  Track("race_end", {finish.PlayerRank, Services::EpisodeRaceTournament().PlayerValue()});
});

}  // namespace

std::string EpisodeRaceTrackingDetails() {
  const IEpisodeRaceTournament& race = Services::EpisodeRaceTournament();
  return base::JsonObjectBuilder()
      .Add("level", Services::TrackingFacts().LevelOrdinal())
      .Add("race", race.TierSettings().tier)
      .Add("position", race.PlayerRank())
      .Add("status", TrackedStatus(race))
      .ToString();
}

void TrackEpisodeRaceGuiInteraction(telemetry::GuiPlace place, telemetry::GuiElement element) {
  telemetry::TrackGuiInteraction(Services::Tracking(), place, element, EpisodeRaceTrackingDetails());
}

void TrackEpisodeRaceGameEnd() {
  const IEpisodeRaceTournament& race = Services::EpisodeRaceTournament();
  Track("gameround", {telemetry::GetGameRoundId(), race.PlayerRank(), race.PlayerValue()});
}

}  // namespace race
