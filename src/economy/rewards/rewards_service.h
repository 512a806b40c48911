/*
 * Holds a list of reward providers and declares the path a bundle takes: replace and merge first,
 * then resolve each item, then grant. Resolving exists twice, once for what is shown and once for
 * what is claimed, and both take the player's level. Providers are found by the reward type they
 * say they can handle. Besides that list, the service remembers queued gifts, its subscriptions
 * and whether it has been initialized.
 */
#pragma once

#include <set>

#include "contracts/economy/rewards_service.h"
#include "framework/disposables.h"

namespace economy {

class RewardsService final : public IRewardsService, public virtual base::IDisposable {
 public:
  using IRewardsService::ResolveToClaim;
  using IRewardsService::ResolveToDisplay;

  void TryRestoreRewards() override;
  void AddProvider(IRewardProvider& provider) override;
  // Matches by address and drops every entry for the provider, so removing one that was not added
  // does nothing.
  void RemoveProvider(IRewardProvider& provider) override { std::erase(providers, &provider); }

  RewardBundle ResolveToClaim(const RewardBundle& bundle, Level userLevelOrdinal = {}) override;
  SingleReward ResolveToDisplay(const SingleReward& reward) override;
  RewardBundle ResolveToDisplay(const RewardBundle& bundle, Level userLevelOrdinal, bool extractChest) override;
  void Claim(const RewardBundle& bundle, const rules::ItemTransactionContext& context,
             bool doNotUpdateVisualRepresentation = false) override;
  std::vector<rules::InventoryReservationTicket> ReserveAndClaim(const RewardBundle& bundle,
                                                                 const rules::ItemTransactionContext& context) override;

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  // Ends the subscriptions but leaves the provider list as it is; providers take themselves out
  // through RemoveProvider.
  void Dispose() override { subscriptions.Dispose(); }

 private:
  using Items = RewardBundle::Items;
  class RestoreRewardsFlow;

  // The predicate is passed as a member pointer, such as &IRewardProvider::CanClaim, so that one
  // search serves each capability.
  IRewardProvider* FirstThat(bool (IRewardProvider::*can)(RewardType) const, RewardType type) const;
  SingleReward GetReplacedReward(const SingleReward& reward) const;
  // Replaces what is to be replaced, merges items of one type, and keeps a record of the former.
  RewardBundle PreProcess(const RewardBundle& bundle) const;
  Items ResolveItemToClaim(const rules::InventoryItem& item, int32_t level, InventoryItemReplacements& replacements);
  Items ResolveItemToDisplay(const rules::InventoryItem& item, int32_t level, bool extractChest);
  void Grant(const Items& items, const rules::ItemTransactionContext& context, bool realBalanceOnly) const;
  void RestoreRewards();

  // Not owned. A provider must be removed before it is destroyed, or a dangling pointer stays
  // here.
  std::vector<IRewardProvider*> providers;
  // The notes of gifts whose popups wait in the queue, or have been shown.
  std::set<int64_t> queuedGifts;
  framework::CompositeDisposable subscriptions;
  bool isInitialized = false;
};

}  // namespace economy
