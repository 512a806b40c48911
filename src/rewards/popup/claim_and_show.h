#pragma once

#include "contracts/economy/reward_presenters.h"
#include "rewards/popup/rewards_popup.h"
#include "rules/economy/item_transaction_context.h"

namespace rewards {

// Grants a reward and saves the mark that it is taken, both inside the call, and only then shows it. So a game that is
// ended during the show has neither lost the reward nor offers it again.
//
//   const auto popup = ClaimAndShow(GameFeature::DailyLoginCalendar, today.ToBundle(), context,
//                                   [this] { ModifyData([](auto& data) { ++data.claimedDays; }); });
//   co_await popup->HideCompletion();
//
// `saveMark` must write its record at once. If the bundle is empty or cannot be claimed this fails, and nothing is
// granted or marked. The shown balances rise as the rewards arrive.
engine::Ref<RewardsPopup> ClaimAndShow(economy::GameFeature feature, const economy::RewardBundle& bundle,
                                       const rules::ItemTransactionContext& context,
                                       const std::function<void()>& saveMark, RewardsPopupOptions options = {});

// Shows what the economy has granted by itself.
class RewardPresenter final : public economy::IRewardPresenter {
 public:
  base::Task<> ShowRewards(economy::GameFeature feature, economy::RewardBundle bundle, std::string titleKey) override;
};

}  // namespace rewards
