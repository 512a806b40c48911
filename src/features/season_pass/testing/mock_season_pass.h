#pragma once
// Seasons in memory. Each is a record that the real SeasonPassSeason reads, so the sums are the game's own.

#include "base/random.h"
#include "features/season_pass/season_pass_service.h"

namespace season_pass {

// Its target counts from the end of the tier before.
struct MockSeasonPassTier : SeasonPassTierSettings {
  using Rewards = std::vector<economy::SingleReward>;

  explicit MockSeasonPassTier(int32_t id) { tier = id; }
  MockSeasonPassTier& WithTargetPoints(int32_t points);
  MockSeasonPassTier& WithFreeRewards(Rewards rewards);
  MockSeasonPassTier& WithPremiumRewards(Rewards rewards);
};

struct MockSeasonPassServiceExtensions {
  // Of 1 to 9 points, with one reward on each side. Only the points come from this generator.
  static std::vector<MockSeasonPassTier> GenerateTiers(int32_t count, base::IRandom& random);
  static MockSeasonPassTier::Rewards GenerateRewards(int32_t count);
};

class MockSeasonPassCurrentSeason {
 public:
  explicit MockSeasonPassCurrentSeason(const std::vector<MockSeasonPassTier>& tiers = {}, int64_t id = 0);

  MockSeasonPassCurrentSeason& WithPremiumPass(bool hasThePass);
  MockSeasonPassCurrentSeason& WithPoints(int32_t points);
  // A number that no tier has is passed over.
  MockSeasonPassCurrentSeason& WithClaimedTiers(const std::vector<int32_t>& free, const std::vector<int32_t>& premium);
  void MarkClaimed(int32_t tierId, bool premium);

  SeasonPassSeason Season() const { return {record, record.PremiumPass, Settings::SeasonPass()}; }

 private:
  SeasonPassSeasonUserData record;
};

// To show the track with. A claim is noted, and grants nothing.
class MockSeasonPassService final : public ISeasonPassService {
 public:
  MockSeasonPassService& WithCurrentSeason(MockSeasonPassCurrentSeason current);
  MockSeasonPassService& WithRemainingTime(base::TimeSpan span);

  SeasonPassSeason CurrentSeason() const override { return season.Season(); }
  base::TimeSpan Remaining() const override { return remaining; }
  std::optional<economy::Granted> ClaimTier(int32_t tierId, bool premium) override;

 private:
  MockSeasonPassCurrentSeason season;
  base::TimeSpan remaining;
};

}  // namespace season_pass
