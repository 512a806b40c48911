/*
 * Turns what happens in the season pass into tracking events. Callers pass a snapshot of the
 * season, from which the helpers build either a details text for the screens and buttons or a list
 * of values for the season's timed events. Nothing is kept between calls. The level alone does not
 * come from the snapshot: it is read from the tracking facts when the details are built.
 */
#include "features/season_pass/season_pass_tracking.h"

#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_facts.h"

namespace season_pass {
namespace {

using telemetry::Generic;
using telemetry::GuiElement;
using telemetry::GuiPlace;

std::string_view PathName(bool isPremium) {
  return isPremium ? "premium" : "free";
}

// The tutorial's screens share one place and one id, so the screen text alone tells them apart.
void TrackTutorialScreen(ITrackingService& tracking, const SeasonStanding& season, std::string_view screen) {
  TrackGuiShown(tracking, GuiPlace::SeasonPassTutorial,
                SeasonPassTrackingDetails().WithLevel().WithScreen(screen).WithId(season.id).ToString());
}

// Holds what the popup and button events have in common. Path and id are left to the caller,
// because the buy button sends the id without a path.
SeasonPassTrackingDetails Progress(const SeasonStanding& season) {
  return SeasonPassTrackingDetails().WithLevel().WithTier(season.tier).WithRemainingTime(season.remaining);
}

std::string ProgressOnPath(const SeasonStanding& season) {
  return Progress(season).WithPath(season.isPremium).WithId(season.id).ToString();
}

Generic SeasonEvent(std::string_view trigger, const SeasonStanding& season) {
  return Generic::OfTimedEvent("season_pass", trigger, season.id.Value);
}

}  // namespace

SeasonPassTrackingDetails& SeasonPassTrackingDetails::WithId(base::Id id) {
  WithProperty("season_event_id", id);
  return *this;
}

SeasonPassTrackingDetails& SeasonPassTrackingDetails::WithLevel() {
  WithProperty("level", Services::TrackingFacts().LevelOrdinal());
  return *this;
}

// The tier goes out under the key "prize", so a search for "tier" in the details finds nothing.
SeasonPassTrackingDetails& SeasonPassTrackingDetails::WithTier(int32_t tier) {
  WithProperty("prize", tier);
  return *this;
}

SeasonPassTrackingDetails& SeasonPassTrackingDetails::WithRemainingTime(base::TimeSpan remaining) {
  WithProperty("timeleft", telemetry::WholeSeconds(remaining));
  return *this;
}

SeasonPassTrackingDetails& SeasonPassTrackingDetails::WithPath(bool isPremium) {
  WithProperty("path", PathName(isPremium));
  return *this;
}

SeasonPassTrackingDetails& SeasonPassTrackingDetails::WithScreen(std::string_view screen) {
  WithProperty("screen", screen);
  return *this;
}

void TrackSeasonPassTutorial(ITrackingService& tracking, const SeasonStanding& season) {
  TrackTutorialScreen(tracking, season, "main");
}

void TrackSeasonPassTutorialClaimButton(ITrackingService& tracking, const SeasonStanding& season) {
  TrackTutorialScreen(tracking, season, "reward");
}

void TrackSeasonPassInfoPopup(ITrackingService& tracking, const SeasonStanding& season) {
  TrackTutorialScreen(tracking, season, "tutorial");
}

void TrackSeasonPassPopup(ITrackingService& tracking, const SeasonStanding& season) {
  TrackGuiShown(tracking, GuiPlace::SeasonPassPopup, ProgressOnPath(season));
}

void TrackSeasonPassBuyPremiumButtonPressed(ITrackingService& tracking, const SeasonStanding& season) {
  TrackGuiInteraction(tracking, GuiPlace::SeasonPassPopup, GuiElement::BuyButton,
                      Progress(season).WithId(season.id).ToString());
}

void TrackSeasonPassMetaButton(ITrackingService& tracking, const SeasonStanding& season) {
  TrackGuiInteraction(tracking, GuiPlace::MetaScreen, GuiElement::SeasonPassMetaButton, ProgressOnPath(season));
}

void TrackSeasonPassClaimTierRewardButtonPressed(ITrackingService& tracking, SeasonStanding season, int32_t claimedTier,
                                                 bool isPremiumReward) {
  // The snapshot came by value, so these writes stay in this call. The event must name the claimed
  // tier and its reward's path rather than the player's own standing: a pass holder who takes a
  // free reward is tracked as "free".
  season.tier = claimedTier;
  season.isPremium = isPremiumReward;
  TrackGuiInteraction(tracking, GuiPlace::SeasonPassPopup, GuiElement::ClaimButton, ProgressOnPath(season));
}

void TrackSeasonPassStarted(ITrackingService& tracking, const SeasonStanding& season) {
  SeasonEvent("season_start", season).With({season.remaining, season.name}).Track(tracking);
}

void TrackSeasonPassEnded(ITrackingService& tracking, const SeasonStanding& previousSeason, int32_t tiersReached) {
  // The values carry no names, so their order is part of the event. The path stands second here
  // but third in the completion of a tier.
  SeasonEvent("season_end", previousSeason)
      .With({tiersReached, PathName(previousSeason.isPremium), previousSeason.name})
      .Track(tracking);
}

void TrackSeasonPassTierCompletion(ITrackingService& tracking, const SeasonStanding& season, int32_t completedTier) {
  SeasonEvent("tier_complete", season)
      .With({season.remaining, completedTier, PathName(season.isPremium), season.name})
      .Track(tracking);
}

void TrackSeasonPassPointsUpdated(ITrackingService& tracking, const SeasonStanding& season,
                                  const SeasonPointsChange& change) {
  // The last tier has no successor, so the tier number stays the same when it is completed, and
  // only the crossing of its target shows it. With tier 3 as the last and a target of 10, going
  // from 9 to 10 counts, while 10 to 12 does not, as the target was already met.
  const bool finishedLastTier = change.tierAfter == change.lastTier && change.pointsBefore < change.lastTierTarget &&
                                change.pointsAfter >= change.lastTierTarget;
  if (change.tierBefore != change.tierAfter || finishedLastTier) {
    // The completed tier is the one that was being filled before the change: going from tier 2 to
    // 3 reports tier 2. A change sends one event at most.
    TrackSeasonPassTierCompletion(tracking, season, change.tierBefore);
  }
}

}  // namespace season_pass
