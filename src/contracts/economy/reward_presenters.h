#pragma once

#include "base/task.h"
#include "contracts/economy/game_feature_fwd.h"
#include "contracts/economy/purchase.h"
#include "contracts/economy/reward_bundle.h"
#include "rules/economy/item_transaction_context.h"

// The screens that the economy asks of the floors above it. It grants the same where one is not registered.
namespace economy {

class IRewardPresenter : public virtual base::Object {
 public:
  // Shows what has been granted in the rewards popup, or its single form for a bundle of one. Ends when that has
  // hidden.
  virtual base::Task<> ShowRewards(GameFeature feature, RewardBundle bundle, std::string titleKey) = 0;
};

class IPurchasePresenter : public virtual base::Object {
 public:
  // Shows what a purchase has granted. False in a scene that has no room for that.
  virtual bool ShowPurchase(const RewardBundle& granted, const rules::ItemTransactionContext& context) = 0;
};

class IShopErrorPresenter : public virtual base::Object {
 public:
  virtual void ShowShopErrorPopup(StoreStatusCode status) = 0;
};

}  // namespace economy
