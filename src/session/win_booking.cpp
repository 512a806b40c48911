#include "session/win_booking.h"

#include <algorithm>

#include "contracts/economy/inventory_service.h"
#include "contracts/scenes/ostrel_scene.h"
#include "contracts/session/level_events.h"
#include "economy/payments/payments.h"
#include "framework/persistence/save_together.h"
#include "rewards/level_end.h"
#include "rewards/win/level_win_popup_controller.h"
#include "ui/popups/popup_manager.h"

namespace session {
namespace {

using economy::OwedReward;
using economy::RewardType;
using rules::InventoryItem;
using rules::ItemTransactionContext;

// One for each item. Its details are the index of the level.
constexpr const char* notedKind = "UnbookedWin";

using Pay = std::function<void(const InventoryItem&, const ItemTransactionContext&)>;

void ForEachItemOf(EndGameData& data, const Pay& pay) {
  const economy::EndLevelTransactionContext books = rewards::BooksOf(data);
  data.SetRewardsTransaction(books.CreateEndLeveContext());
  ItemTransactionContext& context = *data.TransactionContext;

  std::vector<RewardType> types = base::ValuesOf<RewardType>();
  std::ranges::sort(types);
  for (const RewardType type : types) {
    const int32_t amount = AmountOf(data.LevelWonRewards, type) + AmountOf(data.BonusLevelRewards, type) +
                           AmountOf(data.StickerRewards, type);
    if (amount < 1 || !economy::RewardedImmediatelyAfterLevelWin(type)) continue;
    context.Details =
        type == RewardType::Coins ? books.CreateCoinsRewardDetails() : books.CreateEndLevelRewardDetails();
    pay({economy::ToItemType(type), amount}, context);
  }
}

void BookNotedWin() {
  const std::vector<OwedReward> notes = economy::AllOwed(notedKind);
  if (notes.empty()) return;
  framework::SaveTogether([&notes] {
    levels::ILevelProgressionService& progression = Services::CurrentLevelProgression();
    // The server may have known a later level.
    if (std::to_string(progression.LevelIndex()) == notes.front().details) progression.IncreaseCurrentLevel();
    for (const OwedReward& note : notes) {
      economy::Deposit(note.reward.Rewards, note.context, [&note] { economy::Settle(note, economy::noMark); });
    }
  });
  for (const OwedReward& note : notes) {
    for (const InventoryItem& item : note.reward.Rewards) {
      Services::Inventory().Item(item.Type).SyncRealAndVisualizedBalance();
    }
  }
}

void CompleteTheLastWin() {
  BookNotedWin();
  if (!ui::PopupManager::Instance().Find<rewards::LevelWinPopupController>()) rewards::HandOverAllWinRewards();
}

}  // namespace

BookedWin BookWin(std::shared_ptr<EndGameData> data) {
  BookedWin win{data, {}};
  framework::SaveTogether([&] {
    for (const OwedReward& note : economy::AllOwed(notedKind)) economy::Settle(note, economy::noMark);
    Services::CurrentLevelProgression().IncreaseCurrentLevel();
    ForEachItemOf(*data, [](const InventoryItem& item, const ItemTransactionContext& context) {
      economy::Deposit({item}, context, economy::noMark);
    });
    Services::EventBus().Publish(GameEndTrackingEvent{data});
    Services::EventBus().Publish(GameEndEvent{data});
    win.ofFeatures = rewards::AskWinFeatures(*data);
    rewards::OweWinRewards(*data, win.ofFeatures);
  });
  return win;
}

void NoteWin(EndGameData& data) {
  framework::SaveTogether([&data] {
    ForEachItemOf(data, [&data](const InventoryItem& item, const ItemTransactionContext& context) {
      economy::Owe({notedKind, {.Rewards = {item}}, context, std::to_string(data.LevelIndex)}, economy::noMark);
    });
  });
}

base::Routine WinRecoveryService::Initialize() {
  framework::IEventBus& bus = Services::EventBus();
  subscriptions += bus.Listen<framework::ContextInitializationFinished>([] { CompleteTheLastWin(); });
  subscriptions += bus.Listen<scenes::SceneChangedEvent>([] { CompleteTheLastWin(); });
  isInitialized = true;
  co_return;
}

}  // namespace session
