/*
 * Serves the rewards interface without resolving anything: bundles and rewards come back as they
 * were given, and both ways of claiming add the items straight to the inventory. The inventory is
 * held by reference and must outlive the service.
 */
#pragma once

#include "contracts/economy/rewards_service.h"
#include "rules/economy/inventory.h"

namespace economy {

// For contexts without features: it knows no chests and no providers, and grants every item as it is.
class DummyRewardsService final : public IRewardsService {
 public:
  using IRewardsService::ResolveToClaim;
  using IRewardsService::ResolveToDisplay;

  explicit DummyRewardsService(rules::IInventory& inventory) : inventory(inventory) {}

  void TryRestoreRewards() override {}
  void AddProvider(IRewardProvider&) override {}
  void RemoveProvider(IRewardProvider&) override {}
  RewardBundle ResolveToClaim(const RewardBundle& bundle, Level) override { return bundle; }
  SingleReward ResolveToDisplay(const SingleReward& reward) override { return reward; }
  RewardBundle ResolveToDisplay(const RewardBundle& bundle, Level, bool) override { return bundle; }

  // The unnamed flag has no effect here.
  void Claim(const RewardBundle& bundle, const rules::ItemTransactionContext& context, bool = false) override {
    for (const rules::InventoryItem& item : bundle.Rewards) inventory.Item(item.Type).Add(item.Amount, context);
  }

  std::vector<rules::InventoryReservationTicket> ReserveAndClaim(
      const RewardBundle& bundle, const rules::ItemTransactionContext& context) override {
    std::vector<rules::InventoryReservationTicket> tickets;
    // Each item gets its ticket, in the order of the bundle, before Claim adds the amounts. A
    // bundle of 5 of one item and 2 of another returns two tickets.
    for (const rules::InventoryItem& item : bundle.Rewards) tickets.emplace_back(inventory, item.Type, item.Amount);
    Claim(bundle, context);
    return tickets;
  }

  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { co_return; }

 private:
  rules::IInventory& inventory;
};

}  // namespace economy
