/*
 * Builds seasons for tests from made-up tiers, without a catalog. Tiers are joined into a season
 * record, and the mock service takes over that season and works on its own copy. The setters
 * return the object they change, so they can be chained.
 */
#include "features/season_pass/testing/mock_season_pass.h"

#include <array>

namespace season_pass {

MockSeasonPassTier& MockSeasonPassTier::WithTargetPoints(int32_t points) {
  targetPoints = points;
  return *this;
}

MockSeasonPassTier& MockSeasonPassTier::WithFreeRewards(Rewards rewards) {
  freeRewards = std::move(rewards);
  return *this;
}

MockSeasonPassTier& MockSeasonPassTier::WithPremiumRewards(Rewards rewards) {
  premiumRewards = std::move(rewards);
  return *this;
}

std::vector<MockSeasonPassTier> MockSeasonPassServiceExtensions::GenerateTiers(int32_t count, base::IRandom& random) {
  std::vector<MockSeasonPassTier> tiers;
  for (int32_t id = 1; id <= count; ++id) {
    // The chained step returns the element inside the vector, so the calls below change the stored
    // tier. The reference holds only until the next emplace_back, which may move the elements.
    MockSeasonPassTier& tier = tiers.emplace_back(id).WithTargetPoints(random.Next(1, 10));
    tier.WithFreeRewards(GenerateRewards(1));
    tier.WithPremiumRewards(GenerateRewards(1));
  }
  return tiers;
}

MockSeasonPassTier::Rewards MockSeasonPassServiceExtensions::GenerateRewards(int32_t count) {
  using enum economy::RewardType;
  constexpr std::array types{WildCards,         Undo,       ExtraCards, FreeEntry, ColorBombPreGameBooster,
                             UfoPreGameBooster, ScaledCoins};
  // The rewards come from the shared source and not from the caller's, so the random passed to
  // GenerateTiers decides only the target points.
  base::Random& random = base::SharedRandom();
  MockSeasonPassTier::Rewards rewards;
  while (std::ssize(rewards) < count) {
    const economy::RewardType type = types.at(static_cast<size_t>(random.Next(static_cast<int32_t>(types.size()))));
    rewards.emplace_back(type, random.Next(1, 1000));
  }
  return rewards;
}

MockSeasonPassCurrentSeason::MockSeasonPassCurrentSeason(const std::vector<MockSeasonPassTier>& tiers, int64_t id) {
  SeasonPassSeasonSettings table;
  // The tiers are copied, so later changes to the mock tiers do not reach the season.
  table.tiers.assign(tiers.begin(), tiers.end());
  record = SeasonPassSeasonUserData::Join(id, 1, std::move(table));
}

MockSeasonPassCurrentSeason& MockSeasonPassCurrentSeason::WithPremiumPass(bool hasThePass) {
  record.PremiumPass = hasThePass;
  return *this;
}

MockSeasonPassCurrentSeason& MockSeasonPassCurrentSeason::WithPoints(int32_t points) {
  record.Points = points;
  return *this;
}

MockSeasonPassCurrentSeason& MockSeasonPassCurrentSeason::WithClaimedTiers(const std::vector<int32_t>& free,
                                                                           const std::vector<int32_t>& premium) {
  for (const int32_t id : free) MarkClaimed(id, false);
  for (const int32_t id : premium) MarkClaimed(id, true);
  return *this;
}

void MockSeasonPassCurrentSeason::MarkClaimed(int32_t tierId, bool premium) {
  // A number that the season lacks is passed over, so no claim is recorded for a tier that does
  // not exist.
  if (Season().TryGetTier(tierId)) record.MarkClaimed(tierId, premium);
}

MockSeasonPassService& MockSeasonPassService::WithCurrentSeason(MockSeasonPassCurrentSeason current) {
  season = std::move(current);
  return *this;
}

MockSeasonPassService& MockSeasonPassService::WithRemainingTime(base::TimeSpan span) {
  remaining = span;
  return *this;
}

std::optional<economy::Granted> MockSeasonPassService::ClaimTier(int32_t tierId, bool premium) {
  // Records the claim but grants nothing. The result is empty even when the claim was recorded, so
  // a test has to look at the season to see it.
  season.MarkClaimed(tierId, premium);
  return {};
}

}  // namespace season_pass
