#pragma once

#include "base/task.h"
#include "contracts/economy/game_feature.h"
#include "contracts/economy/reward_bundle.h"
#include "rules/economy/item_transaction_context.h"

// What the economy asks of the floors above it. It grants the same where one of these services is not registered.
namespace economy {

ENUM(GenericGrantedRewardsPopupType, PreReg = 0, Claim = 1, Compensation = 2, FreeRecovery = 3);

// Opens popups that grant nothing. Each task ends when its popup has hidden.
class IRewardPresenter : public virtual base::Object {
 public:
  // The prefix, if there is one, begins the keys of the popup's texts.
  virtual base::Task<> ShowGrantedRewards(GenericGrantedRewardsPopupType type, std::vector<rules::InventoryItem> items,
                                          std::optional<std::string> customPopupPrefix) = 0;
  // The rewards popup, from the middle of the screen and without tickets; its single form for a bundle of one.
  virtual base::Task<> ShowRewards(GameFeature feature, RewardBundle bundle, std::string titleKey) = 0;
};

class ITimeLimitedBoosterActivator : public virtual base::Object {
 public:
  virtual void ActivateOrExtend(const rules::InventoryItem& item, const rules::ItemTransactionContext& context) = 0;
};

}  // namespace economy
