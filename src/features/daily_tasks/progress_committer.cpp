/*
 * Turns play into progress of the daily tasks. While a cycle is active, a module on the mat
 * listens to the level: starts and streaks go straight to the DailyTasksService, but cleared and
 * drawn cards are added to the batch of the DailyTasksProgressCommitter. The committer holds that
 * batch through retries, hands it to the service when the outcome arrives, and then empties it. It
 * also reports coins as they come and go, except those spent on boosters before a level, which
 * wait for the start of the game.
 */
#include "features/daily_tasks/progress_committer.h"

#include <set>

#include "board/mat/mat_controller.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "engine/core/registry.h"
#include "features/daily_tasks/daily_tasks_service.h"
#include "framework/logging.h"
#include "kit/counting_module.h"
#include "rewards/boosters/booster_service.h"
#include "rules/cards/card.h"
#include "rules/events/card_events.h"
#include "rules/events/reward_events.h"
#include "rules/events/simulator_events.h"

namespace daily_tasks {

using enum TaskVariant;

// Counts what happens in a level.
class DailyTasksModuleController final : public kit::CountingModule {
 public:
  void OnInitialized() override {
    Listen<session::GameStartEvent>(&CountTheStart);
    Count<rules::StreakCompletedEvent>([](const auto&, int sign) {
      // Streaks skip the batch and reach the service at once, so an undone one has to be taken
      // back there too.
      if (sign < 0) return Services::DailyTasks().UndoTrackProgress(MakeStreaks, 1);
      Services::DailyTasks().TrackProgress(MakeStreaks, 1);
    });
    // The card that the deal turns up is no draw of the player's.
    Listen<rules::SimulatorStartedEvent>([this] { isDealt = true; });
    Count<rules::CardDrawnEvent>([this](const rules::CardDrawnEvent& draw, int sign) { CountADraw(draw, sign); });
    CountRemovedCards([this](const rules::CardPtr& card, int sign) {
      // An undo comes with a negative sign and lowers the same entries. At a stake of 2, a red
      // card adds 2 to all cards and 2 to the red ones, and its undo takes off both.
      AddToBatch(ClearCardsAllLevels, sign * Stake());
      if (const auto* regular = rules::As<rules::IRegularCard>(card)) {
        // A regular card of any colour but red counts as black. Other cards count only in the
        // total above.
        AddToBatch(regular->Color() == rules::SuitColor::Red ? ClearRedCards : ClearBlackCards, sign * Stake());
      }
    });
    framework::Log::Info("[DailyTasks] Initialized DailyTasksModuleController");
  }

 private:
  static void CountTheStart(const session::GameStartEvent& start) {
    DailyTasksService& tasks = Services::DailyTasks();
    tasks.TrackProgress(PlayLevels, 1);
    // Each booster is one step, so a start with three of them adds 3 and a start without any adds
    // 0.
    tasks.TrackProgress(PlayWithPreGameBoosters, std::ssize(start.PregameBoosters));
    if (start.Multiplier > 1) tasks.TrackProgress(PlayWithBetUp, 1);
  }

  // A draw that is undone always has the reason `Draw`, so only a card that has counted is taken back.
  void CountADraw(const rules::CardDrawnEvent& draw, int sign) {
    // The erase both looks the card up and forgets it. It gives 0 for a card that never counted,
    // such as the one from the deal, and the batch then stays as it is.
    if (sign < 0 && drawnCards.erase(draw.Card) == 0) return;
    if (sign > 0) {
      if (!isDealt || draw.Reason != rules::DrawCardReason::Draw) return;
      drawnCards.insert(draw.Card);
    }
    AddToBatch(DrawCardsFromStockpile, sign);
  }

  static void AddToBatch(TaskVariant variant, int32_t amount) {
    Services::GetService<DailyTasksProgressCommitter>().AddToBatch(variant, amount);
  }

  bool isDealt = false;
  std::set<rules::CardPtr> drawnCards;
};
COMPONENT(DailyTasksModuleController);

namespace {

const board::MatModuleHook module(31, [](board::MatController& mat) {
  // The service may be missing, so the pointer is tested first. Without a running cycle the mat
  // gets no module, and nothing in its level is counted.
  const auto* tasks = Services::TryGetService<DailyTasksService>();
  if (tasks && tasks->IsFeatureAvailable() && tasks->ActiveCycle()) mat.AddModule<DailyTasksModuleController>();
});

}  // namespace

DailyTasksProgressCommitter::DailyTasksProgressCommitter(DailyTasksService& service)
    : PlayFeature(rewards::PlayPlace::Other), service(service) {
  // The handlers use this object, so their subscriptions are kept in a member and belong to it.
  framework::IEventBus& bus = Services::EventBus();
  subscriptions.push_back(bus.Listen<&DailyTasksProgressCommitter::OnGameStart>(this));
  subscriptions.push_back(kit::ListenForTheOutcome(bus, [this](const auto& data) { CommitTheLevel(data); }));
  subscriptions.push_back(bus.Listen<&DailyTasksProgressCommitter::OnInventoryItemUpdated>(this));
}

void DailyTasksProgressCommitter::OnGameStarting(Popup /*popup*/, int64_t boosterSpend) {
  // Replaces the amount of an earlier call instead of adding to it, and counts only when the game
  // really starts.
  pendingBoosterSpend = boosterSpend;
}

void DailyTasksProgressCommitter::OnGameStart(const session::GameStartEvent& start) {
  isRetry = start.IsRetry;
  // A retry keeps the cards of the attempts before it. Any other start drops what was left over.
  if (!isRetry) batch.clear();
  // Resets the amount while reading it, so a later start that had no spending doesn't count it
  // again.
  service.TrackProgress(SpendCoins, std::exchange(pendingBoosterSpend, 0));
}

void DailyTasksProgressCommitter::CommitTheLevel(const session::EndGameData& data) {
  const bool isWin = data.Reason == levels::FinishedGameReasonType::Win;
  if (isWin) {
    service.TrackProgress(BeatLevels, 1);
    if (!isRetry) service.TrackProgress(WinFirstTry, 1);
    service.TrackProgress(CardsRemaining, data.CardsLeftInStockpile);
  }
  // Cleared and drawn cards count at any outcome that gets here, red and black ones only at a win.
  // With 10 cleared cards, 6 of them red, a quit adds 10 to the total and nothing to the red task,
  // and the batch is emptied all the same. A variant without an entry reads as 0.
  service.TrackProgress(ClearCardsAllLevels, batch[ClearCardsAllLevels]);
  if (isWin) {
    service.TrackProgress(ClearRedCards, batch[ClearRedCards]);
    service.TrackProgress(ClearBlackCards, batch[ClearBlackCards]);
  }
  service.TrackProgress(DrawCardsFromStockpile, batch[DrawCardsFromStockpile]);
  batch.clear();
  isRetry = false;
}

void DailyTasksProgressCommitter::OnInventoryItemUpdated(const economy::InventoryItemUpdatedEvent& change) {
  // Coins traded for boosters arrive through pendingBoosterSpend, and would count twice if they
  // were also taken here.
  if (change.ItemType != rules::ItemType::Coins || Services::BoosterService().IsTrading()) return;
  // Progress is a positive amount either way: a change of -500 is 500 for SpendCoins.
  service.TrackProgress(change.Delta > 0 ? EarnCoins : SpendCoins, std::abs(change.Delta));
}

}  // namespace daily_tasks
