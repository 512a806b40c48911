// Where digging joins the game: its services, its button, the popups around a level and its cheats.

#include "contracts/economy/inventory_service.h"
#include "contracts/session/end_game_data.h"
#include "device/reminders/reminder.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/core/registry.h"
#include "features/digging/digging_event_popups.h"
#include "features/digging/digging_event_service.h"
#include "features/digging/digging_event_tracking.h"
#include "framework/console/command_set.h"
#include "framework/context/registration.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "kit/level_tokens.h"
#include "rewards/play/stake_icon.h"

namespace digging {
namespace {

using economy::RewardType;
using rules::ItemType;

// Both the late gift and the cheats that rewrite the record depend on this.
bool IsBoardClosed() {
  return !ui::PopupManager::Instance().HasPopupOfType<DiggingEventPopup>();
}

}  // namespace

// The home screen button of the event. It has no look unless the event is running with something
// left to dig, and it shows news when the spoons cover all remaining sweet squares at one spoon
// each.
class DiggingEventButtonController final : public kit::HomeButton {
 private:
  void OnPlaced() override { Digging().SetLastActive(); }

  std::optional<Look> CurrentLook() const override {
    if (!Digging().ShouldIconBeVisible()) return {};
    return Look{.timeLeft = Digging().RemainingTime(), .hasNews = Digging().PossibleToClearStage()};
  }

  // The board opens only if no other popup is active, but the press is reported in either case.
  // The last activity is stored again on closing, so time spent on the board counts too. The
  // button owns the subscription.
  void OnPressed() override {
    if (!ui::PopupManager::Instance().HasActivePopups()) {
      DiggingEventTracking::TrackEventVisited();
      DiggingEventTracking::TrackEventPopupShown();
      Own(DiggingEventPopup::Open()->Closing.Subscribe([] {
        Digging().SetLastActive();
        DiggingEventTracking::TrackClickingEventPopupCloseButton();
      }));
    }
    DiggingEventTracking::TrackClickingEventButton();
  }
};
COMPONENT(DiggingEventButtonController);

// For a game that was closed between a stage's last square and its gift, or a mode's last gift and its celebration.
class LateGiftFlow final : public framework::ActionFlow {
 private:
  base::Task<> Execute(base::CancelToken token) override { return ClaimRewards(token); }
};

// Connects the event to won levels and to the home screen. Its tick checks for gifts still owed
// from an earlier session.
class DiggingHooks final : public framework::ITickable {
 public:
  void Tick() override { lateGift.Check(); }

 private:
  // Returns 0 once the event is over or fully dug, so wins then pay no spoons.
  static int32_t SpoonsPerWin(const session::EndGameData& /*level*/) {
    return Digging().ShouldIconBeVisible() ? Settings::DiggingEventSettings().numberOfSpoonsRewardedPerLevel : 0;
  }

  // Nothing counts as late while the board is open. Either debt is enough on its own: a stage's
  // gift or the unfinished end of a mode.
  static bool IsAGiftLate() {
    return IsBoardClosed() && (economy::FindOwed(owedGift) || economy::FindOwed(owedFinish));
  }

  kit::LevelTokens spoons{
      RewardType::DiggingSpoon, {220, rewards::WinPlace::Digging, rewards::LosePlace::Digging}, &SpoonsPerWin};
  kit::HomeFlow lateGift{"RestoreRewards", &IsAGiftLate, [] { return std::make_shared<LateGiftFlow>(); }};
};

namespace {

// The hooks reach the event through Digging(), so the service is registered alongside them, ahead
// of them.
const framework::ServiceGroup services("digging", [](framework::Registration& game) {
  game.Add<DiggingEventService>(game.Saved<DiggingEventUserData>(), Settings::DiggingEventSettings(),
                                game.Get<base::ITimeProvider>());
  game.Add<DiggingHooks>();
});

const kit::HomeWidget button(kit::HomePlace::Digging, "digging/digging_button");

// Uses the same condition as SpoonsPerWin, so the stake icon and the payout agree on when the
// event counts.
const rewards::StakeIcon stakeIcon(rewards::StakeIconOrder::Digging, []() -> std::optional<RewardType> {
  return Digging().ShouldIconBeVisible() ? std::optional(RewardType::DiggingSpoon) : std::nullopt;
});

const device::Reminder reminder(device::ReminderOrder::Digging, [](device::IReminderPlan& plan) {
  if (!Digging().Unlocked()) return;
  // An event that was dug to its end has a fresh record, and only looks available.
  const bool isRunning = Digging().ShouldIconBeVisible();
  kit::PlanReminder(plan, "LocalNotifications.Events.ChocolateHunt", Digging().Schedule(), isRunning);
});

// The spoons are added before the refresh is published, so a listener that reads the balance finds
// the new amount.
void GiveSpoons() {
  Services::Inventory().Item(ItemType::DiggingSpoon).Add(25, economy::TransactionContext::CreateCheatsContext());
  Services::EventBus().Publish(DiggingEventCheatEvent{DiggingEventCheatType::RefreshSpoonCount});
}

// Changes nothing itself; the work is left to whoever receives the event, which is why the button
// is offered only while the board is open.
void ClearStage() {
  Services::EventBus().Publish(DiggingEventCheatEvent{DiggingEventCheatType::ClearStage});
}

// Starting hard mode, restarting and ending replace the stage or the whole record, so they are
// offered only with the board closed; an open one would go on showing squares that no longer match
// the record.
const framework::CommandSet cheats("DiggingEventCheats", framework::CommandScope::Home, [](auto& add) {
  add.Group("Digging");
  add.Button("Give 25 Spoons", &GiveSpoons);
  add.Button("Clear Stage", &ClearStage).ClosesConsole().VisibleIf([] { return !IsBoardClosed(); });
  add.Button("Start Hard Mode", [] { Digging().CheatStartHardMode(); }).VisibleIf(&IsBoardClosed);
  add.Button("Restart Event", [] { Digging().CheatRestartEvent(); }).VisibleIf(&IsBoardClosed);
  add.Button("End Event", [] { Digging().CheatEndEvent(); }).VisibleIf(&IsBoardClosed);
});

}  // namespace
}  // namespace digging
