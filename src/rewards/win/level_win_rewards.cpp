// The rewards of the win popup: which there are, and how they leave it.

#include <algorithm>

#include "base/numbers.h"
#include "contracts/economy/inventory_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/widgets/image.h"
#include "engine_support/coroutines/waits.h"
#include "rewards/level_end.h"
#include "rewards/widgets/reward_tray.h"
#include "rewards/widgets/tap_buttons.h"
#include "rewards/win/level_win_popup_controller.h"
#include "rewards/win/win_feature.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/bursts/effect_manager.h"
#include "ui/header/notifications.h"

namespace rewards {
namespace {

using economy::RewardType;
using engine::Ref;
using session::AmountOf;
using ui::ItemFormat;
using ui::UiAnimationsHelper;

constexpr double secondsBetweenRewards = 0.5;

// The level pays these, but their events show them.
bool IsEventToken(RewardType type) {
  return type == RewardType::DiggingSpoon || type == RewardType::Dices || type == RewardType::VuDaZuzuroTokens;
}

int CategoryRank(RewardType type) {
  if (economy::IsStickerPack(type)) return 2;
  return economy::IsCollectionsCardPack(type) ? 1 : 0;
}

std::vector<RewardType> InOrderOfHandOut(std::vector<RewardType> types) {
  std::ranges::sort(types, {}, [](RewardType type) { return std::pair(CategoryRank(type), type); });
  return types;
}

}  // namespace

void LevelWinPopupController::InitRewardsIfNeeded() {
  if (!entries.empty()) return;
  AddLevelRewards();
  for (const auto& [type, packs] : data->StickerRewards) {
    AddReward(*levelRewards, {.reward = packs, .isMultiplied = false}, ItemFormat::None);
  }
  for (const WinReward& won : ofFeatures) {
    base::RunReporting([&] { AddReward(*extraRewards, won, ItemFormat::None); });
  }
}

void LevelWinPopupController::AddLevelRewards() {
  std::vector<RewardType> types = base::ValuesOf<RewardType>();
  std::ranges::sort(types);
  for (const RewardType type : types) {
    const int32_t amount = AmountOf(data->LevelWonRewards, type) + AmountOf(data->BonusLevelRewards, type);
    if (amount < 1 || IsEventToken(type)) continue;
    const WinReward won{.reward = {type, amount}, .isMultiplied = type != RewardType::Energy};
    RewardController& tile = AddReward(*levelRewards, won, ItemFormat::ThousandsK);
    tile.RewardAlreadyGranted = economy::RewardedImmediatelyAfterLevelWin(type);
  }
}

RewardController& LevelWinPopupController::AddReward(RewardTray& tray, const WinReward& won, ItemFormat format) {
  RewardEntry& entry = entries[won.reward.type];
  entry.amount = won.reward.amount;
  if (!entry.controller) entry.controller = tray.AddTile();
  ShowOnTile(*entry.controller, won, format);
  return *entry.controller;
}

void LevelWinPopupController::ShowOnTile(RewardController& tile, const WinReward& won, ItemFormat format) const {
  const int32_t multiplier = won.isMultiplied ? Multiplier() : 1;
  const int32_t each = base::RoundToInt(static_cast<float>(won.reward.amount) / static_cast<float>(multiplier));
  tile.SetReward({won.reward.type, each}, multiplier, false, format);
  if (!won.picture.empty()) tile.SetPicture(won.picture);
}

void LevelWinPopupController::AddAdReward(int32_t percentage, engine::Vec3 from) {
  const RewardEntry* coins = entries.Find(RewardType::Coins);
  const int32_t extra = coins ? base::Low32(int64_t{coins->amount} * percentage / 100) : 0;
  if (extra < 1) return;
  tapToCollectController->SetInteractable(false);
  rules::ItemTransactionContext& context = data->TransactionContext.value();
  context.Details = BooksOf(*data).CreateEndLevelAdsCoinsRewardDetails(extra);
  Services::Inventory().GetCoins().RealBalanceAdd(extra, context);

  const Ref<LevelWinPopupController> popup = this;
  const Ref<engine::Image> picture = coins->controller->RewardImage();
  const ui::IBurst burst = ui::EffectManager::ShowCoinBurst(extra, from, picture->Place().Position(),
                                                            Settings::RewardPresentation().coinBurstSettings);
  burst.OnFirstParticleFinished([popup, extra] {
    if (popup) popup->OnAdCoinsArrived(extra);
  });
  burst.OnParticleFinished([picture] {
    if (picture) UiAnimationsHelper::AnimateBounce(picture->Place());
  });
  burst.OnFinished([effect = coinsVFX] {
    if (effect) UiAnimationsHelper::StopVFX(effect);
  });
}

void LevelWinPopupController::OnAdCoinsArrived(int32_t extra) {
  const RewardEntry& coins = entries.At(RewardType::Coins);
  // The stake may have counted the tile up to the full amount.
  const WinReward raised{.reward = {RewardType::Coins, coins.amount + extra},
                         .isMultiplied = coins.controller->Multiplier() > 1};
  const engine::Vec3 place = AddReward(*levelRewards, raised, ItemFormat::ThousandsK).RewardImage()->Place().Position();
  coinsNotification->Place().SetPosition(place);
  coinsNotification->Show({rules::ItemType::Coins, extra},
                          Settings::RewardPresentation().tableauRewardsNotificationSettings);
  coinsVFX->Place().SetPosition(place);
  UiAnimationsHelper::TriggerVFX(coinsVFX);
  tapToCollectController->SetInteractable(!collected.IsDone());
}

base::Routine LevelWinPopupController::PlayAnimationPart3(std::function<void()> onRewardsAdded) {
  const Ref<LevelWinPopupController> popup = this;
  InitRewardsIfNeeded();
  const std::vector<RewardType> types = InOrderOfHandOut(entries.Keys());
  std::vector<engine::RoutineHandle> rewardRoutines;
  for (const RewardType type : types) {
    if (!popup) break;
    rewardRoutines.push_back(Start(HandOut(type)));
    if (CategoryRank(type) > 0 || type == types.back()) {
      co_yield engine::UntilEnded(rewardRoutines.back());
    } else {
      co_yield engine_support::WaitForTime(secondsBetweenRewards);
    }
  }
  if (onRewardsAdded) onRewardsAdded();
  co_yield engine::UntilEnded(rewardRoutines);
  HandOverAllWinRewards();
  if (popup) co_yield PlayFadeOutAnimation();
  if (!popup) co_return;
  const auto lastWord = [popup](WinFeature& feature) { return popup->RunApart(feature.AfterFadeOut(popup)); };
  co_yield RunApart(WinFeature::RunEach(lastWord));
}

base::Routine LevelWinPopupController::HandOut(RewardType type) {
  const RewardEntry entry = entries.At(type);
  co_yield RunApart(RewardHandler::HandOutReward(type, entry.amount, entry.controller));
  HandOverWinReward(type);
  // A token whose button has gone meanwhile had no flight to raise its shown balance.
  if (type != RewardType::Coins && economy::RewardedImmediatelyAfterLevelWin(type))
    Services::Inventory().Item(economy::ToItemType(type)).SyncRealAndVisualizedBalance();
  const economy::SingleReward reward(type, entry.amount);
  const auto followUp = [this, reward](WinFeature& feature) { return RunApart(feature.AfterHandOut(reward, this)); };
  co_yield WinFeature::RunEach(followUp);
}

// Whoever waits for it goes on if it fails.
base::Routine LevelWinPopupController::RunApart(base::Routine routine) {
  return engine::UntilEnded(Start(std::move(routine)));
}

}  // namespace rewards
