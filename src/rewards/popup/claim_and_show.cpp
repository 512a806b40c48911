/*
 * Grants rewards and then shows them in a popup. Both forms of ClaimAndShow grant first and pass
 * the result to Show, so the popup displays what was really granted. RewardPresenter only displays
 * a bundle and grants nothing.
 */
#include "rewards/popup/claim_and_show.h"

namespace rewards {

using economy::GameFeature;
using economy::RewardBundle;

base::Task<> ShownReward::Closed() const {
  // Without a popup there is nothing to wait for, and the task finishes at once.
  if (popup) co_await popup->HideCompletion();
}

ShownReward ClaimAndShow(GameFeature feature, const RewardBundle& bundle, const rules::ItemTransactionContext& context,
                         const economy::Mark& mark, RewardsPopupOptions options) {
  return Show(feature, economy::GrantToShow(bundle, context, mark), std::move(options));
}

ShownReward ClaimAndShow(GameFeature feature, const economy::OwedReward& owed, const economy::Mark& mark,
                         RewardsPopupOptions options) {
  // If nothing was granted, an empty result takes its place, and Show opens no popup.
  return Show(feature, economy::GrantToShow(owed, mark).value_or(economy::Granted()), std::move(options));
}

ShownReward Show(GameFeature feature, economy::Granted granted, RewardsPopupOptions options) {
  if (granted.rewards.Rewards.empty()) return {};
  // The tickets go to the popup with the options, so they must be moved in before it opens.
  options.rewardReservationTickets = std::move(granted.tickets);
  return {granted.rewards, RewardsPopup::Open(feature, granted.rewards, std::move(options))};
}

base::Task<> RewardPresenter::ShowRewards(GameFeature feature, RewardBundle bundle, std::string titleKey) {
  const RewardsPopupOptions options{.customTitleKey = std::move(titleKey)};
  const auto popup = bundle.Rewards.size() == 1
                         ? RewardsPopup::OpenSingleReward(feature, bundle.Rewards.front(), options)
                         : RewardsPopup::Open(feature, bundle, options);
  return popup->HideCompletion();
}

}  // namespace rewards
