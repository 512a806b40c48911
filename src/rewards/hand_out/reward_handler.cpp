/*
 * Hands out rewards one after another as a show: the tile plays its end, then a burst flies from
 * it to the header, to a collection target or to the piggy bank. RoutineFor chooses the flow by
 * the type of the reward. The flows run over many frames, in which a tile, a target or the header
 * can vanish, so they test their references again after each wait. Where a currency has no burst
 * to run, its shown balance is brought level with the real one directly.
 */
#include "rewards/hand_out/reward_handler.h"

#include <algorithm>

#include "contracts/economy/inventory_service.h"
#include "economy/inventory/cache_service.h"
#include "engine/canvas/ui_transform.h"
#include "engine_support/coroutines/waits.h"
#include "rewards/hand_out/collection_targets.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/bursts/effect_manager.h"
#include "ui/bursts/reward_presentation_settings.h"
#include "ui/header/currency_view.h"
#include "ui/header/header_controller.h"

namespace rewards {
namespace {

using economy::RewardType;
using engine::Ref;
using engine::SceneObject;
using ui::EffectManager;
using ui::UiAnimationsHelper;

// A listed type passes even when no target is in the scene, and its flow then ends without a show.
// Any other type needs a target right now, or RoutineFor throws. So Dices without a dice button
// are skipped quietly, while an unlisted type in the same place is an error.
bool FliesToATarget(RewardType type) {
  using enum RewardType;
  constexpr RewardType known[] = {WildCards,
                                  Undo,
                                  ExtraCards,
                                  BlackCardsQuest,
                                  RedCardsQuest,
                                  AnyCardQuest,
                                  StreaksQuest,
                                  SeasonPassPoints,
                                  TugOfWarJacks,
                                  TugOfWarQueens,
                                  TugOfWarKings,
                                  EndOfContentCrowns,
                                  DiggingSpoon,
                                  Bubblegum,
                                  Dices,
                                  VuDaZuzuroTokens,
                                  Passport,
                                  RavUriroTournamentToken,
                                  ZuradiZorodJigsawToken};
  return std::ranges::count(known, type) > 0 || CollectionTarget::For(type);
}

// Its opening is the show, and follows the hand-out.
bool IsPack(RewardType type) {
  return economy::IsStickerPack(type) || economy::IsCollectionsCardPack(type);
}

void SwitchOn(const Ref<SceneObject>& effect) {
  if (effect) UiAnimationsHelper::TriggerVFX(effect);
}

void SwitchOff(const Ref<SceneObject>& effect) {
  if (effect) UiAnimationsHelper::StopVFX(effect);
}

base::Routine FillThePiggyBank(int32_t amount, Ref<RewardController> controller) {
  co_yield RewardHandler::PlayConsumeAnimationOnRewardController(controller);
  // The bank is looked up after the wait, so it belongs to the scene that is there now. The tile
  // has to be tested again for the same reason, as the burst starts at its position.
  const auto bank = SceneObject::FindFirst<PiggyBankCollectionTarget>();
  if (!bank || !controller) co_return;
  const ui::IBurst burst =
      EffectManager::ShowCoinBurst(amount, controller->Place().Position(), bank->CollectionPosition(),
                                   Settings::RewardPresentation().coinBurstSettings, true);
  // The effect runs from the first coin that arrives to the end of the burst, and the counter
  // bounces for each coin. The callbacks hold the effect and the counter themselves, not the bank,
  // and test them when they run.
  burst.OnFirstParticleFinished([effect = bank->VFX()] { SwitchOn(effect); });
  burst.OnParticleFinished([counter = bank->CounterView()] {
    if (counter) UiAnimationsHelper::AnimateBounce(counter->Place());
  });
  burst.OnFinished([effect = bank->VFX()] { SwitchOff(effect); });
  co_yield burst;
}

base::Routine RoutineFor(RewardType type, int32_t amount, const Ref<RewardController>& controller) {
  switch (type) {
    case RewardType::Coins:
      return RewardHandler::PlayConsumeAnimationWithBurst(rules::Coins{amount}, controller);
    case RewardType::Energy:
      return RewardHandler::PlayConsumeAnimationWithBurst(rules::Energy{amount}, controller);
    case RewardType::FreeEntry:
      return RewardHandler::PlayConsumeAnimationWithBurst(rules::FreeEntry{amount}, controller);
    case RewardType::Stars:
      return RewardHandler::PlayStarsRewardFlow(amount, controller);
    case RewardType::PiggyBankCoins:
      return FillThePiggyBank(amount, controller);
    default:
      // Packs come before the test for a target, since they may have none and would be taken for
      // an error.
      if (IsPack(type)) return RewardHandler::PlayConsumeAnimationOnRewardController(controller);
      if (!FliesToATarget(type))
        throw base::ArgumentOutOfRangeError("rewardType", "A tile cannot hand out " + base::TextOf(type));
      return RewardHandler::PlayConsumeAnimationWithBurst(type, amount, controller, CollectionTarget::For(type));
  }
}

}  // namespace

// The entries and actions come by value, because the routine outlives the call. Each entry, with
// its action, is done before the next begins. The callback runs once after the last, and also when
// there are no entries at all.
base::Routine RewardHandler::HandOutRewards(RewardEntries rewards, std::function<void()> onRewardsAdded,
                                            PostRewardActions postRewardActions) {
  for (const auto& [type, entry] : rewards) co_yield HandOutReward(type, entry, postRewardActions[type]);
  if (onRewardsAdded) onRewardsAdded();
}

base::Routine RewardHandler::HandOutReward(RewardType type, RewardEntry entry, PostRewardAction postRewardAction) {
  co_yield HandOutReward(type, entry.amount, entry.controller);
  // Comes after the burst, so an action such as the opening of a pack does not overlap with the
  // hand-out. A type may have no action.
  if (postRewardAction) co_yield postRewardAction(type, entry.amount, entry.controller);
}

base::Routine RewardHandler::HandOutReward(RewardType type, int32_t amount, Tile controller) {
  // The chest has no show here and must not reach RoutineFor, which has no case for it. Its action
  // still runs in the overload above.
  if (type != RewardType::CatchTheTrollChest) co_yield RoutineFor(type, amount, controller);
}

base::Routine RewardHandler::PlayConsumeAnimationOnRewardController(Tile controller) {
  if (!controller) co_return;
  const float seconds = Settings::RewardPresentation().rewardPopupVisualSettings.ConsumedRewardCenterShowDuration;
  controller->PlayConsumeAnimation(seconds);
  // Waits by time and not for the answer of the animation, so the wait does not hang on the tile.
  // A missing tile costs no time at all.
  co_yield engine_support::WaitForTime(seconds);
}

base::Routine RewardHandler::PlayConsumeAnimationWithBurst(RewardType type, int32_t amount, Tile controller,
                                                           Ref<CollectionTarget> target) {
  // Without a target the tile does not even play its end. AddWithBurst tests the target once more,
  // because it can vanish during the animation.
  if (!target) co_return;
  co_yield PlayConsumeAnimationOnRewardController(controller);
  co_yield AddWithBurst(type, amount, controller, target);
}

base::Routine RewardHandler::AddWithBurst(RewardType type, int32_t amount, Tile controller,
                                          Ref<CollectionTarget> target) {
  if (!controller || !target) co_return;
  const ui::IBurst burst =
      EffectManager::ShowBoosterBurst(amount, controller->Place().Position(), economy::ToItemType(type), *target, true);
  burst.OnFirstParticleFinished([effect = target->VFX()] { SwitchOn(effect); });
  // No handler for the end of the burst is needed to stop the effect: each bounce stops it on
  // finishing.
  burst.OnParticleFinished([target] {
    if (target) target->Bounce();
  });
  co_yield burst;
}

base::Routine RewardHandler::PlayConsumeAnimationWithBurst(rules::Currency currency, Tile controller) {
  co_yield PlayConsumeAnimationOnRewardController(controller);
  co_yield DepositWithBurst(currency, controller);
}

base::Routine RewardHandler::DepositWithBurst(rules::Currency currency, Tile controller) {
  // Done before the choice below, so it happens with or without a burst.
  Services::Cache().ClearCache(currency.Type());
  // A restart takes the scene away before the popup has faded.
  if (controller && EffectManager::CollectionPoint()) {
    co_yield EffectManager::ShowBurst(currency, controller->Place().Position(), true);
  } else {
    // No burst will run, so nothing in this branch is left to wait for and the shown balance
    // catches up in one step.
    Services::Inventory().Item(currency.Type()).SyncRealAndVisualizedBalance();
  }
}

// Unlike the other bursts, this one is not waited for to its end: the routine is over when the
// first star arrives, and the rest land while the next reward is already on its way.
base::Routine RewardHandler::PlayStarsRewardFlow(int32_t starsRewarded, Tile controller) {
  co_yield PlayConsumeAnimationOnRewardController(controller);
  const auto catchUp = [] { Services::Inventory().GetStars().SyncRealAndVisualizedBalance(); };
  // Tested after the animation, as the tile or the header may have gone meanwhile. The shown stars
  // must catch up here, because the burst that would see to it does not start.
  if (!controller || !EffectManager::Header()) {
    catchUp();
    co_return;
  }
  const Ref<ui::HeaderController> header = EffectManager::Header();
  const Ref<engine::UiTransform> counter = header->GetTransformFor(rules::CurrencyType::Stars);
  const Ref<SceneObject> effect = header->StarVFX();
  const ui::IBurst burst = EffectManager::ShowStarBurst(starsRewarded, controller->Place().Position(), true);
  // The balance catches up with the first star and not with each one; a burst of 5 stars shows the
  // full gain when the first lands.
  burst.OnFirstParticleFinished(catchUp).OnFirstParticleFinished([effect] { SwitchOn(effect); });
  burst.OnParticleFinished([counter, effect] {
    // A counter that is gone or hidden gets no bounce. The effect is then switched off here, since
    // the end of a bounce is what stops it otherwise.
    if (!counter || !counter->Owner().IsActiveInTree()) return SwitchOff(effect);
    UiAnimationsHelper::AnimateBounce(*counter)->OnFinished([effect] { SwitchOff(effect); });
  });
  while (!burst.DidFirstParticleReachedEndPoint()) co_yield base::nextFrame;
}

}  // namespace rewards
