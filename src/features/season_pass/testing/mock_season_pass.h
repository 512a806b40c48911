#pragma once

#include "base/random.h"
#include "features/season_pass/season_pass_service.h"

namespace season_pass {

// Tiers of 1 to 9 points, with one reward on each side.
SeasonPassSeasonSettings GenerateTiers(int32_t count, base::Random& random);

// A season in memory, to show the track with. A claim is noted, and grants nothing.
struct MockSeasonPassService final : ISeasonPassService {
  explicit MockSeasonPassService(SeasonPassSeasonSettings tiers = {})
      : season(SeasonPassSeasonUserData::Join(1, 1, std::move(tiers))) {}

  SeasonPassSeason CurrentSeason() const override { return {season, season.PremiumPass, Settings::SeasonPass()}; }
  base::TimeSpan Remaining() const override { return remaining; }
  std::optional<economy::Granted> ClaimTier(int32_t tierId, bool premium) override {
    season.MarkClaimed(tierId, premium);
    return {};
  }

  SeasonPassSeasonUserData season;
  base::TimeSpan remaining;
};

}  // namespace season_pass
