#pragma once

#include "base/object.h"
#include "economy/payments/payments.h"
#include "features/crown_cards/collections_events.h"
#include "framework/disposables.h"
#include "framework/events/event_bus.h"
#include "rewards/popup/reward_reveal.h"

namespace crown_cards {

// Pays the rewards of sets and of the meter, and opens the packs that a rewards popup has shown.
class CollectionsRewardService final : public virtual base::Object, public rewards::RewardReveal {
 public:
  explicit CollectionsRewardService(framework::IEventBus& bus);

  base::Routine Reveal(engine::Ref<rewards::RewardsPopupView> view, economy::GameFeature grantedBy) override;

 private:
  void OnClaimRewardForSet(const ClaimRewardForCollectionsSetEvent& claim);
  void OnClaimRewardForCollectedCards(const ClaimRewardForCollectedCards& claim);

  framework::CompositeDisposable subscriptions;
};

}  // namespace crown_cards
