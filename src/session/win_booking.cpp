/*
 * Books a win as a single saved step and completes wins whose show didn't get to its end. BookWin
 * raises the level, pays what is due at once, publishes the end and records the rest as owed.
 * WinRecoveryService settles such debts once the context is ready and after each change of scene.
 */
#include "session/win_booking.h"

#include <algorithm>

#include "contracts/economy/level_economy.h"
#include "contracts/scenes/ostrel_scene.h"
#include "contracts/session/level_events.h"
#include "economy/payments/payments.h"
#include "framework/persistence/save_together.h"
#include "rewards/level_end.h"
#include "rewards/play/entry_payment.h"
#include "rewards/win/level_win_popup_controller.h"
#include "ui/popups/popup_manager.h"

namespace session {
namespace {

using economy::RewardType;
using rules::ItemTransactionContext;

void PayTheLevelsRewards(EndGameData& data) {
  const economy::EndLevelTransactionContext books = rewards::BooksOf(data);
  data.SetRewardsTransaction(books.CreateEndLeveContext());
  ItemTransactionContext& context = *data.TransactionContext;

  std::vector<RewardType> types = base::ValuesOf<RewardType>();
  // Sorted, so the deposits follow the order of the enum's values, whatever order ValuesOf
  // returns.
  std::ranges::sort(types);
  for (const RewardType type : types) {
    // The three sources become one deposit for each type: 100 coins of the level, 50 of the bonus
    // and none from stickers are paid as 150.
    const int32_t amount = AmountOf(data.LevelWonRewards, type) + AmountOf(data.BonusLevelRewards, type) +
                           AmountOf(data.StickerRewards, type);
    if (amount < 1 || !economy::RewardedImmediatelyAfterLevelWin(type)) continue;
    // All deposits share this context, so the details must be set anew before each one.
    context.Details =
        type == RewardType::Coins ? books.CreateCoinsRewardDetails() : books.CreateEndLevelRewardDetails();
    economy::Deposit({{economy::ToItemType(type), amount}}, context, economy::noMark);
  }
}

void CompleteTheLastWin() {
  // While the popup exists, the win's show is still running and the rewards are left to it.
  if (!ui::PopupManager::Instance().Find<rewards::LevelWinPopupController>()) rewards::HandOverAllWinRewards();
}

}  // namespace

BookedWin BookWin(std::shared_ptr<EndGameData> data) {
  BookedWin win{data, {}, Settings::Get<economy::ILevelEconomy>().GetGameStartCost()};
  framework::SaveTogether([&] {
    Services::CurrentLevelProgression().IncreaseCurrentLevel();
    PayTheLevelsRewards(*data);
    // Tracking hears of the end after the payment and before the listeners of GameEndEvent can
    // react.
    Services::EventBus().PublishToAll(GameEndTrackingEvent{data});
    Services::EventBus().PublishToAll(GameEndEvent{data});
    win.ofFeatures = rewards::AskWinFeatures(*data);
    rewards::OweWinRewards(*data, win.ofFeatures);
  });
  return win;
}

base::Routine WinRecoveryService::Initialize() {
  framework::IEventBus& bus = Services::EventBus();
  const auto makeGood = [] {
    rewards::RefundTheEntry();
    CompleteTheLastWin();
  };
  subscriptions += bus.Listen<framework::ContextInitializationFinished>(makeGood);
  subscriptions += bus.Listen<scenes::SceneChangedEvent>(makeGood);
  isInitialized = true;
  co_return;
}

}  // namespace session
