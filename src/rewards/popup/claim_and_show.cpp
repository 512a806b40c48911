#include "rewards/popup/claim_and_show.h"

#include "contracts/economy/rewards_service.h"
#include "framework/guards.h"

namespace rewards {

using economy::RewardBundle;

engine::Ref<RewardsPopup> ClaimAndShow(economy::GameFeature feature, const RewardBundle& bundle,
                                       const rules::ItemTransactionContext& context,
                                       const std::function<void()>& saveMark, RewardsPopupOptions options) {
  const RewardBundle resolved = Services::Rewards().ResolveToClaim(bundle);
  framework::Guard::Against.NegativeOrZero(resolved.Rewards.size(), "bundle");
  options.rewardReservationTickets = Services::Rewards().ReserveAndClaim(resolved, context);
  if (saveMark) saveMark();
  return RewardsPopup::Open(feature, resolved, std::move(options));
}

base::Task<> RewardPresenter::ShowRewards(economy::GameFeature feature, RewardBundle bundle, std::string titleKey) {
  const RewardsPopupOptions options{.customTitleKey = std::move(titleKey)};
  const auto popup = bundle.Rewards.size() == 1
                         ? RewardsPopup::OpenSingleReward(feature, bundle.Rewards.front(), options)
                         : RewardsPopup::Open(feature, bundle, options);
  return popup->HideCompletion();
}

}  // namespace rewards
