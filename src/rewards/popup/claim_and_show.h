#pragma once

#include "contracts/economy/reward_presenters.h"
#include "economy/payments/payments.h"
#include "rewards/popup/rewards_popup.h"

namespace rewards {

struct ShownReward {
  // Finishes when the popup has hidden, or at once without one.
  base::Task<> Closed() const;

  // As granted: chests are opened, and scaled coins converted.
  economy::RewardBundle rewards{};
  // None if there was nothing to show.
  engine::Ref<RewardsPopup> popup{};
};

// Grants a reward together with the mark that it is taken (see economy/payments/payments.h), and only then shows it.
// The shown balances rise as the rewards arrive. An empty bundle is only marked.
//
//   co_await ClaimAndShow(GameFeature::DailyLoginCalendar, today.ToBundle(), context,
//                         [this] { ModifyData([](auto& data) { ++data.claimedDays; }); }).Closed();
ShownReward ClaimAndShow(economy::GameFeature feature, const economy::RewardBundle& bundle,
                         const rules::ItemTransactionContext& context, const economy::Mark& mark,
                         RewardsPopupOptions options = {});
// Does nothing if it is no longer owed.
ShownReward ClaimAndShow(economy::GameFeature feature, const economy::OwedReward& owed,
                         const economy::Mark& mark = economy::noMark, RewardsPopupOptions options = {});
// The second half alone, for a reward that was granted some time before its popup.
ShownReward Show(economy::GameFeature feature, economy::Granted granted, RewardsPopupOptions options = {});

// Shows what the economy has granted by itself.
class RewardPresenter final : public economy::IRewardPresenter {
 public:
  base::Task<> ShowRewards(economy::GameFeature feature, economy::RewardBundle bundle, std::string titleKey) override;
};

}  // namespace rewards
