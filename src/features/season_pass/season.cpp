/*
 * Works out a season's state from the saved record, the pass and the settings. The constructor
 * first builds the tiers with their running totals, then the bank, which needs to know the last
 * completed tier. Statuses, rewards and the meter are computed from these on each call, so nothing
 * has to be kept in step. The record is copied and later changes to it don't show, but the
 * settings are held by pointer and must outlive the season.
 */
#include "features/season_pass/season.h"

#include <algorithm>

#include "base/lists.h"
#include "economy/rewards/merging.h"

namespace season_pass {
namespace {

// Looks the tiers up by number from 1 and stops at the first gap, so the order of the list doesn't
// matter, but with tiers 1, 2 and 4 the last is left out. The total runs along: steps of 100 and
// 150 end at 100 and 250. A tier without a claim record counts as unclaimed.
std::vector<SeasonPassTier> TiersOf(const SeasonPassSeasonUserData& data) {
  std::vector<SeasonPassTier> tiers;
  int32_t total = 0;
  for (int32_t id = 1;; ++id) {
    const auto* tier = base::FindBy(data.SeasonSettings.tiers, &SeasonPassTierSettings::tier, id);
    if (!tier) return tiers;
    const auto* claims = base::FindBy(data.TiersUserData, &SeasonPassTierUserData::TierId, id);
    total += tier->targetPoints;
    tiers.push_back({.Id = id,
                     .TargetPoints = tier->targetPoints,
                     .TargetPointsGlobal = total,
                     .FreeRewards = economy::ToItemList(tier->freeRewards),
                     .PremiumRewards = economy::ToItemList(tier->premiumRewards),
                     .FreeRewardClaimed = claims && claims->FreeRewardClaimed,
                     .PremiumRewardClaimed = claims && claims->PremiumRewardClaimed});
  }
}

void Append(Items& items, const Items& more) {
  items.insert(items.end(), more.begin(), more.end());
}

}  // namespace

Items Merged(const Items& items) {
  Items sums;
  economy::MergeInto(sums, items);
  return sums;
}

float SeasonPassTier::Progress(int32_t points) const {
  // A tier that asks for no points is full, and there is nothing to divide by.
  if (TargetPoints == 0) return 1;
  const float missing = static_cast<float>(TargetPointsGlobal - points) / static_cast<float>(TargetPoints);
  return std::clamp(1 - missing, 0.0f, 1.0f);
}

// Rounded up. In whole numbers, so that a full step is never a coin more or less.
int32_t SeasonPassBonusBank::CurrentAmount() const {
  const int64_t step = settings->bonusBankPointsPerTier;
  if (step <= 0) return 0;
  // Adding step - 1 before the division rounds up. With 100 coins for 30 points, 10 points give
  // (1000 + 29) / 30 = 34 and 30 points give exactly 100. The product is taken in 64 bits so that
  // it can't overflow.
  return static_cast<int32_t>((int64_t{settings->BonusBankCoinsPerTier()} * Points + step - 1) / step);
}

// The whole-number division drops the begun part: at 100 coins per tier, a current amount of 167
// pays 100.
int32_t SeasonPassBonusBank::RewardAmount() const {
  const int32_t coinsPerTier = settings->BonusBankCoinsPerTier();
  return coinsPerTier == 0 ? 0 : CurrentAmount() / coinsPerTier * coinsPerTier;
}

// With 30 points per step, 70 points are 10 into the third. Without a step size all points are
// returned, as a remainder by zero is not allowed.
int32_t SeasonPassBonusBank::BonusProgressInTier() const {
  return settings->bonusBankPointsPerTier == 0 ? Points : Points % settings->bonusBankPointsPerTier;
}

SeasonPassSeason::SeasonPassSeason(const SeasonPassSeasonUserData& data, bool premiumPass,
                                   const SeasonPassSettings& settings)
    : id(data.SeasonId), premiumPass(premiumPass), points(data.Points), tiers(TiersOf(data)) {
  // A season keeps its ladder. A release that makes the next one longer may move the bank's tier past its end.
  const int32_t lastTier = tiers.empty() ? settings.bonusBankUnlockTier : tiers.back().Id;
  // With the bank set to tier 30 and a ladder of 25, it opens at 25. Without tiers the set number
  // stays.
  const int32_t unlockTier = std::min(settings.bonusBankUnlockTier, lastTier);
  // Reads points and tiers, which the initializer list has filled by now.
  const bool isFulfilled = LastCompletedTier() >= unlockTier;
  bank = {.settings = &settings,
          .Points = data.BonusPoints,
          .UnlockTier = unlockTier,
          .TierFulfilled = isFulfilled,
          .Unlocked = settings.bonusBankEnabled && premiumPass && isFulfilled};
}

const SeasonPassTier* SeasonPassSeason::TryGetTier(int32_t tierId) const {
  return base::FindBy(tiers, &SeasonPassTier::Id, tierId);
}

// Reaching a total moves on to the next tier: with totals of 100 and 250, 99 points give tier 1,
// 100 give tier 2, and so do 400. The reference points into this season, except for the static
// placeholder, and must not outlive it.
const SeasonPassTier& SeasonPassSeason::TierByPoints(int32_t seasonPoints) const {
  static const SeasonPassTier placeholder{.Id = 1};
  for (const SeasonPassTier& tier : tiers) {
    if (seasonPoints < tier.TargetPointsGlobal) return tier;
  }
  return tiers.empty() ? placeholder : tiers.back();
}

int32_t SeasonPassSeason::LastCompletedTier() const {
  int32_t last = 0;
  for (const SeasonPassTier& tier : tiers) {
    if (points >= tier.TargetPointsGlobal) last = tier.Id;
  }
  return last;
}

// Claimed comes first, so a claimed premium card stays so whatever the pass says. The pass comes
// before the points, so a locked card doesn't tell whether its tier is reached.
TierCardStatus SeasonPassSeason::GetCardStatus(const SeasonPassTier& tier, bool premium) const {
  if (tier.HasClaimedReward(premium)) return TierCardStatus::Claimed;
  if (premium && !premiumPass) return TierCardStatus::UnavailableUntilPremiumPassPurchased;
  return points < tier.TargetPointsGlobal ? TierCardStatus::NotEnoughPoints : TierCardStatus::ReadyToClaim;
}

// Counts rewards, not cards: a ready card with nothing on it doesn't make this true.
bool SeasonPassSeason::CanClaimAnyReward() const {
  return !UnclaimedRewards().empty();
}

bool SeasonPassSeason::HasClaimedAnyReward() const {
  return std::ranges::any_of(
      tiers, [](const SeasonPassTier& tier) { return tier.FreeRewardClaimed || tier.PremiumRewardClaimed; });
}

Items SeasonPassSeason::UnclaimedRewards() const {
  Items all;
  for (const SeasonPassTier& tier : tiers) {
    for (const bool premium : {false, true}) {
      if (GetCardStatus(tier, premium) == TierCardStatus::ReadyToClaim) Append(all, tier.Rewards(premium));
    }
  }
  return Merged(all);
}

// Regardless of claims, points and pass, and not merged.
Items SeasonPassSeason::AllRewards(bool premium) const {
  Items all;
  for (const SeasonPassTier& tier : tiers) Append(all, tier.Rewards(premium));
  return all;
}

// Full is asked before the lock, so a full bank shows as full without the pass too. After these
// checks only the pass decides between locked and unlocked.
SeasonPassProgressionMode SeasonPassSeason::GetProgressionMode() const {
  using enum SeasonPassProgressionMode;
  if (!bank.settings->bonusBankEnabled || !bank.TierFulfilled) return Normal;
  if (bank.IsFull()) return BonusBankFull;
  return bank.Unlocked ? BonusBankUnLocked : BonusBankLocked;
}

PointsMeter SeasonPassSeason::Meter() const {
  const int32_t step = bank.settings->bonusBankPointsPerTier;
  switch (GetProgressionMode()) {
    case SeasonPassProgressionMode::BonusBankLocked:
      return {0, step};
    case SeasonPassProgressionMode::BonusBankUnLocked:
      return {bank.BonusProgressInTier(), step};
    case SeasonPassProgressionMode::BonusBankFull:
      return {step, step};
    case SeasonPassProgressionMode::Normal:
      break;
  }
  const SeasonPassTier& tier = CurrentTier();
  // For a tier of 150 points that ends at 250, 180 points leave 70 missing and show 80 of 150.
  // Beyond the last tier nothing is missing and the meter stays full.
  const int32_t missing = std::max(tier.TargetPointsGlobal - points, 0);
  return {std::max(tier.TargetPoints - missing, 0), tier.TargetPoints};
}

}  // namespace season_pass
