#pragma once

#include <optional>
#include <vector>

#include "contracts/economy/reward_bundle.h"
#include "contracts/services.h"
#include "framework/context/game_service.h"
#include "rules/economy/inventory_reservation_ticket.h"
#include "rules/economy/item_transaction_context.h"

namespace economy {

// Teaches the rewards service the rewards that only one feature understands. A provider overrides the pairs that it
// supports; of several that can, the one added first does.
class IRewardProvider : public virtual base::Object {
 public:
  virtual bool CanResolveToClaim(RewardType) const { return false; }
  virtual std::vector<SingleReward> ResolveToClaim(const SingleReward& reward, int32_t userLevelOrdinal,
                                                   InventoryItemReplacements& replacements);

  virtual bool CanResolveToDisplay(RewardType) const { return false; }
  virtual SingleReward ResolveToDisplay(const SingleReward& reward, int32_t userLevelOrdinal);

  virtual bool CanClaim(RewardType) const { return false; }
  virtual void Claim(const rules::ItemTransactionContext& context, const SingleReward& reward);

  virtual bool CanReplaceReward(RewardType) const { return false; }
  virtual SingleReward ReplaceReward(const SingleReward& reward);

  std::string ProviderName() const;
};

// The one place where rewards become inventory. A bundle is resolved to claim, which opens chests and converts scaled
// coins, and then claimed. Without a level, rewards are resolved for the player's own.
class IRewardsService : public virtual framework::IGameService {
 public:
  using Level = std::optional<int32_t>;

  // On the home screen, shows what was granted outside the game's flow.
  virtual void TryRestoreRewards() = 0;
  // The provider must be removed before it goes.
  virtual void AddProvider(IRewardProvider& provider) = 0;
  virtual void RemoveProvider(IRewardProvider& provider) = 0;

  virtual RewardBundle ResolveToClaim(const RewardBundle& bundle, Level userLevelOrdinal = {}) = 0;
  virtual SingleReward ResolveToDisplay(const SingleReward& reward) = 0;
  virtual RewardBundle ResolveToDisplay(const RewardBundle& bundle, Level userLevelOrdinal, bool extractChest) = 0;

  // If an item cannot be claimed, this fails and grants nothing.
  virtual void Claim(const RewardBundle& bundle, const rules::ItemTransactionContext& context,
                     bool doNotUpdateVisualRepresentation = false) = 0;
  // The real balances rise now, the shown ones as the tickets are released.
  virtual std::vector<rules::InventoryReservationTicket> ReserveAndClaim(
      const RewardBundle& bundle, const rules::ItemTransactionContext& context) = 0;

  RewardBundle ResolveToClaim(const rules::InventoryItem& item, Level userLevelOrdinal = {});
  RewardBundle ResolveToDisplay(const rules::InventoryItem& item, Level userLevelOrdinal, bool extractChest);
  // These answer what was granted.
  RewardBundle ResolveAndClaim(const rules::InventoryItem& item, const rules::ItemTransactionContext& context,
                               Level userLevelOrdinal = {});
  RewardBundle ResolveAndClaim(const RewardBundle& bundle, const rules::ItemTransactionContext& context,
                               Level userLevelOrdinal = {});
};

struct DiggingEventLastStageCompletedEvent {
  bool IsHardMode = false;
};

}  // namespace economy

SERVICE_GETTER(Rewards, economy::IRewardsService)
