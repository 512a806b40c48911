#pragma once
// A season as the player sees it: plain values, worked out from the record at one moment. Ask anew after a change.

#include <vector>

#include "features/season_pass/season_pass_data.h"

namespace season_pass {

using Items = std::vector<rules::InventoryItem>;

ENUM(TierCardStatus, NotEnoughPoints = 0, UnavailableUntilPremiumPassPurchased = 1, Claimed = 2, ReadyToClaim = 3)
ENUM(SeasonPassProgressionMode, Normal = 0, BonusBankLocked = 1, BonusBankUnLocked = 2, BonusBankFull = 3)

struct SeasonPassTier {
  const Items& Rewards(bool premium) const { return premium ? PremiumRewards : FreeRewards; }
  bool HasClaimedReward(bool premium) const { return premium ? PremiumRewardClaimed : FreeRewardClaimed; }
  // From 0 to 1, for so many points of the season.
  float Progress(int32_t points) const;

  int32_t Id = 0;
  int32_t TargetPoints = 0;
  // With those of all tiers before it.
  int32_t TargetPointsGlobal = 0;
  Items FreeRewards{};
  Items PremiumRewards{};
  bool FreeRewardClaimed = false;
  bool PremiumRewardClaimed = false;
};

// Beyond the ladder, the points of who holds the pass turn into coins. They are paid when the season is over.
struct SeasonPassBonusBank {
  int32_t CurrentAmount() const;
  // Only whole steps of the bank are paid.
  int32_t RewardAmount() const;
  bool Claimable() const { return Unlocked && RewardAmount() > 0; }
  bool IsFull() const { return CurrentAmount() >= settings->bonusBankMaximumCoin; }
  int32_t BonusProgressInTier() const;

  const SeasonPassSettings* settings = nullptr;
  int32_t Points = 0;
  int32_t UnlockTier = 0;
  bool TierFulfilled = false;
  // Switched on, with the pass, and its tier is complete.
  bool Unlocked = false;
};

// What the bar and the ring show: the way through the current tier, or through the bank's current step.
struct PointsMeter {
  float Share() const { return target == 0 ? 1 : static_cast<float>(points) / static_cast<float>(target); }

  int32_t points = 0;
  int32_t target = 0;
};

class SeasonPassSeason {
 public:
  SeasonPassSeason(const SeasonPassSeasonUserData& data, bool premiumPass, const SeasonPassSettings& settings);

  int64_t Id() const { return id; }
  bool PremiumPass() const { return premiumPass; }
  int32_t Points() const { return points; }

  const std::vector<SeasonPassTier>& Tiers() const { return tiers; }
  // Null if there is none of that number.
  const SeasonPassTier* TryGetTier(int32_t tierId) const;
  int32_t SeasonTargetPoints() const { return tiers.empty() ? 0 : tiers.back().TargetPointsGlobal; }
  // The first that so many points don't complete, or else the last. Without tiers, an empty first one.
  const SeasonPassTier& TierByPoints(int32_t seasonPoints) const;
  const SeasonPassTier& CurrentTier() const { return TierByPoints(points); }
  // 0 while none is complete.
  int32_t LastCompletedTier() const;

  TierCardStatus GetCardStatus(const SeasonPassTier& tier, bool premium) const;
  bool CanClaimAnyReward() const;
  bool HasClaimedAnyReward() const;
  // Of all cards that are ready, each type once.
  Items UnclaimedRewards() const;
  // Of one side, tier after tier.
  Items AllRewards(bool premium) const;

  const SeasonPassBonusBank& BonusBank() const { return bank; }
  SeasonPassProgressionMode GetProgressionMode() const;
  PointsMeter Meter() const;

 private:
  int64_t id;
  bool premiumPass;
  int32_t points;
  std::vector<SeasonPassTier> tiers;
  SeasonPassBonusBank bank;
};

// Sums the amounts of each type, in the order in which the types first appear.
Items Merged(const Items& items);

}  // namespace season_pass
