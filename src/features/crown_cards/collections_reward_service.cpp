/*
 * Turns claims into paid rewards with a popup, and turns pack items that a popup has shown into an
 * opening. Both kinds of claim take the same path: the reward is worked out, granted together with
 * a mark that updates the record, shown, and reported once the popup closes. No cards are drawn
 * here. The packs were drawn when their items reached the inventory, and Reveal only collects them
 * from the CollectionsService.
 */
#include "features/crown_cards/collections_reward_service.h"

#include "base/json_text.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/economy/shop_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/opening/pack_opening.h"
#include "rewards/popup/claim_and_show.h"
#include "rewards/popup/rewards_popup_view.h"

namespace crown_cards {
namespace {

using economy::GameFeature;

void HandOut(const rules::InventoryItem& reward, GameFeature feature, base::OptionalText details,
             const economy::Mark& mark, CollectionsRewardClaimedEvent claimed) {
  const auto context = economy::TransactionContext::CreateContext(feature, std::move(details));
  const economy::Granted granted = economy::GrantToShow({.Rewards = {reward}}, context, mark);
  const auto popup = rewards::Show(feature, granted, {.singleReward = granted.rewards.Rewards.size() == 1}).popup;
  // The claim is captured by value, because the popup closes long after this function has
  // returned.
  const auto report = [claimed] {
    Services::EventBus().Publish(claimed);
    Services::EventBus().Publish(StartCollectionPackAnimation{false});
  };
  // Without a popup nothing will ever close, so the report goes out at once and its listeners are
  // not left waiting.
  if (!popup) return report();
  popup->Own(popup->Closing.Subscribe(report));
}

}  // namespace

CollectionsRewardService::CollectionsRewardService(framework::IEventBus& bus)
    : RewardReveal(rewards::RevealPlace::CardPacks) {
  subscriptions += bus.Listen<&CollectionsRewardService::OnClaimRewardForSet>(this);
  subscriptions += bus.Listen<&CollectionsRewardService::OnClaimRewardForCollectedCards>(this);
  // A purchase that gets no rewards popup, as in a level, gets no opening either.
  subscriptions +=
      bus.Listen<economy::CloseShopPopupEvent>([] { Services::CollectionsService().GrantPendingDuplicateRewards(); });
}

void CollectionsRewardService::OnClaimRewardForSet(const ClaimRewardForCollectionsSetEvent& claim) {
  CollectionsService& albums = Services::CollectionsService();
  const int32_t set = claim.SetIndex;
  base::JsonObjectBuilder details;
  // The details count sets from 1, while the event and the mark count from 0: set 0 is reported as
  // 1.
  details.Add("set_id", set + 1).Add("set_name", albums.GetResourcesSetName(set));
  // The mark refers to locals of this method, so it has to run before HandOut returns.
  HandOut(economy::ToItem(albums.GetReward(set)), GameFeature::Collections, details.ToString(),
          [&] { albums.MarkSetRewardAsClaimed(set); }, {true, set});
}

void CollectionsRewardService::OnClaimRewardForCollectedCards(const ClaimRewardForCollectedCards& claim) {
  rules::InventoryItem reward = economy::ToItem(Settings::Economy().collectionsSettings.rewardForCollectedCards);
  // Several rewards are paid as one: a reward of 50 with a counter of 3 gives 150. The mark takes
  // the same counter, which keeps the target in step with what was paid.
  reward.Amount *= claim.Counter;
  const auto mark = [&] { Services::CollectionsService().MarkCollectedCardsRewardsAsClaimed(claim.Counter); };
  HandOut(reward, GameFeature::CollectionPoints, {}, mark, {false, claim.Counter});
}

base::Routine CollectionsRewardService::Reveal(engine::Ref<rewards::RewardsPopupView> view, GameFeature /*grantedBy*/) {
  std::vector<CollectionsCardPack> packs;
  for (const rules::InventoryItem& item : view->Bundle().Rewards) {
    // One pack is taken for each unit of the amount. The type is tested first, since
    // TakeRewardedPack throws for an item that is no pack.
    for (int64_t count = 0; economy::IsCollectionsCardPack(item.Type) && count < item.Amount; ++count) {
      // Nothing may be waiting any more, for instance after GrantPendingDuplicateRewards has
      // emptied the list.
      if (const auto pack = Services::CollectionsService().TakeRewardedPack(item.Type)) packs.push_back(*pack);
    }
  }
  return OpenPacks(std::move(packs), false);
}

}  // namespace crown_cards
