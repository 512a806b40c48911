/*
 * Declares the tracking calls of the season pass, the builder for their details and the plain
 * structs they take. A caller copies the season's state into a standing, and for a change of
 * points also fills in both sides of the change. The calls thus depend on neither the season nor
 * its service.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/id.h"
#include "base/time.h"
#include "telemetry/tracking_builder.h"
#include "telemetry/tracking_service.h"

namespace season_pass {

using telemetry::ITrackingService;

// Its steps return this class, so they can follow one another in any order until the text is
// taken. A property is written only by its own step.
class SeasonPassTrackingDetails : public telemetry::TrackingBuilder {
 public:
  SeasonPassTrackingDetails& WithId(base::Id id);
  SeasonPassTrackingDetails& WithLevel();
  SeasonPassTrackingDetails& WithTier(int32_t tier);
  SeasonPassTrackingDetails& WithRemainingTime(base::TimeSpan remaining);
  SeasonPassTrackingDetails& WithPath(bool isPremium);
  SeasonPassTrackingDetails& WithScreen(std::string_view screen);
};

struct SeasonStanding {
  base::Id id;
  // As the player reads it.
  std::string name;
  // Counted at the moment the snapshot is made, so a standing that is kept for later sends an old
  // time.
  base::TimeSpan remaining;
  int32_t tier = 0;
  bool isPremium = false;
};

void TrackSeasonPassTutorial(ITrackingService& tracking, const SeasonStanding& season);
void TrackSeasonPassTutorialClaimButton(ITrackingService& tracking, const SeasonStanding& season);
void TrackSeasonPassInfoPopup(ITrackingService& tracking, const SeasonStanding& season);
void TrackSeasonPassPopup(ITrackingService& tracking, const SeasonStanding& season);
void TrackSeasonPassBuyPremiumButtonPressed(ITrackingService& tracking, const SeasonStanding& season);
void TrackSeasonPassMetaButton(ITrackingService& tracking, const SeasonStanding& season);
void TrackSeasonPassClaimTierRewardButtonPressed(ITrackingService& tracking, SeasonStanding season, int32_t claimedTier,
                                                 bool isPremiumReward);

void TrackSeasonPassStarted(ITrackingService& tracking, const SeasonStanding& season);
void TrackSeasonPassEnded(ITrackingService& tracking, const SeasonStanding& previousSeason, int32_t tiersReached);
void TrackSeasonPassTierCompletion(ITrackingService& tracking, const SeasonStanding& season, int32_t completedTier);

// Both sides of one change, compared by the call below to find out whether a tier was completed.
struct SeasonPointsChange {
  int32_t pointsBefore = 0;
  int32_t pointsAfter = 0;
  int32_t tierBefore = 0;
  int32_t tierAfter = 0;
  int32_t lastTier = 0;
  // Must be on the same scale as the two point counts, because it is compared with them directly:
  // if they count from the season's start, so does this.
  int32_t lastTierTarget = 0;
};
// Tracks the tier that the change completed, if any.
void TrackSeasonPassPointsUpdated(ITrackingService& tracking, const SeasonStanding& season,
                                  const SeasonPointsChange& change);

}  // namespace season_pass
