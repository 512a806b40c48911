/*
 * Splits the conversion of scaled coins into two layers. The converter needs nothing but the
 * settings and does the arithmetic; the service derives from it and adds itself to the rewards
 * service as a provider, between Initialize and Dispose. It answers for claiming and for display
 * alike, so the amount shown is the amount granted.
 */
#pragma once

#include "contracts/economy/rewards_service.h"
#include "contracts/economy/scaled_coins.h"

namespace economy {

class EconomySettings;

// The conversion alone, for tools that have no rewards service.
class ScaledCoinsConverter : public IScaledCoinsConversionService {
 public:
  // Keeps a reference, so the settings must outlive the converter.
  explicit ScaledCoinsConverter(const EconomySettings& settings) : settings(settings) {}

  int64_t ConvertAmount(int64_t amount, int32_t userLevelOrdinal, rules::ItemType type) const override;
  int64_t ConvertAmountForCurrentUserLevel(int64_t amount, rules::ItemType type) const override;

 private:
  // The amount before rounding; throws for item types other than the two scaled ones.
  float Scale(int64_t amount, int32_t level, rules::ItemType type) const;

  const EconomySettings& settings;
};

// Also has the rewards service show and grant scaled coins as coins.
class ScaledCoinsConversionService final : public ScaledCoinsConverter,
                                           public framework::IGameService,
                                           public virtual base::IDisposable,
                                           private IRewardProvider {
 public:
  ScaledCoinsConversionService(const EconomySettings& settings, IRewardsService& rewards)
      : ScaledCoinsConverter(settings), rewards(rewards) {}

  bool IsInitialized() const override { return isInitialized; }
  // IRewardProvider is a private base, so only code inside this class can pass the object on as a
  // provider.
  base::Routine Initialize() override;
  // Must run before destruction, because the rewards service keeps a plain pointer to this object.
  void Dispose() override { rewards.RemoveProvider(*this); }

 private:
  // Tied to the display check, so the two can't come to accept different types.
  bool CanResolveToClaim(RewardType type) const override { return CanResolveToDisplay(type); }
  std::vector<SingleReward> ResolveToClaim(const SingleReward& reward, int32_t level,
                                           InventoryItemReplacements&) override;
  bool CanResolveToDisplay(RewardType type) const override { return IsScaledCoins(ToItemType(type)); }
  SingleReward ResolveToDisplay(const SingleReward& reward, int32_t level) override;

  IRewardsService& rewards;
  bool isInitialized = false;
};

}  // namespace economy
