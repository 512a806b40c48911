/*
 * Ties the tower into the rest of the game: its tracker service, its home button, its device
 * reminders, and the flows that show the lesson or the intro popup. The namespace-level constants
 * do their work by being constructed, so nothing here calls them by name. A press and the
 * automatic flow both ask whether the tutorial is finished, and then either open the popup or go
 * through RunLesson to the button's Teach. Teach returns the task of the lesson's end, on which
 * the flow waits.
 */
#include "features/tower/tower_in_the_game.h"

#include "contracts/economy/item_kinds.h"
#include "contracts/tutorials/tutorial_service.h"
#include "device/reminders/reminder.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/card_backs/card_back_service.h"
#include "features/tower/tower_lesson.h"
#include "features/tower/tower_model.h"
#include "features/tower/tower_popups.h"
#include "features/tower/tower_tracker.h"
#include "framework/context/registration.h"
#include "framework/logging.h"
#include "kit/flows.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"

namespace tower {
namespace {

using base::CancelToken;
using base::Task;
using Tower = std::shared_ptr<DeredIrUravediModel>;

const framework::ServiceGroup services("tower",
                                       [](framework::Registration& game) { game.Add<DeredIrUravediTracker>(); });

const kit::HomeWidget widget(kit::HomePlace::Tower, "tower/tower_button");

bool IsTheCardBackStillToWin(const DeredIrUravediModel& tower) {
  for (const rules::InventoryItem& item : tower.JackpotItems()) {
    // The first card back among the items decides. A jackpot without one counts as nothing left to
    // win.
    if (economy::IsCardBack(item.Type)) return !Services::CardBacks().Owns(item.Type);
  }
  return false;
}

const device::Reminder reminder(device::ReminderOrder::Tower, [](device::IReminderPlan& plan) {
  const auto tower = DeredIrUravediModel::Running();
  if (!tower) return;
  const base::DateTime now = Services::TimeProvider().UtcNow();
  const base::DateTime end = tower->Schedule().till.ToDateTime();
  const device::IReminderPlan::Bounds bounds{tower->Schedule().from.ToDateTime(), end};

  // The moment of the next free entry: at 15:00 with nine hours left on the timer, this is 00:00.
  const base::DateTime midnight = now + tower->FreeEntryTimer();
  // An entry that is still open needs no announcement. The last one must also have been taken
  // before the announced moment, or no reminder is planned.
  if (!tower->IsFreeEntry() && tower->Record().FreeEntryTimestamp().ToDateTime() < midnight) {
    plan.Safe("LocalNotifications.Events.TOF.FreeEntry", midnight, bounds);
  }
  const base::DateTime lastDay = end.AddDays(-1);
  // An event that ends on the 19th at 08:00 reminds on the 18th at 08:00. Once that moment has
  // come, or if the card back is already owned, nothing is planned.
  if (now < lastDay && IsTheCardBackStillToWin(*tower)) {
    plan.Safe("LocalNotifications.Events.TOF.EventEnd", lastDay, bounds);
  }
});

bool KnowsTheTower() {
  return Services::Tutorials().HasFinishedTutorial(tutorialId);
}

// The flows below call it, but its body must see the whole widget class and so follows further
// down.
Task<> RunLesson(Tower tower, CancelToken token);

class DeredIrUravediTutorialFlow final : public framework::ActionFlow {
 public:
  explicit DeredIrUravediTutorialFlow(Tower tower) : tower(std::move(tower)) {}

 private:
  // The queue may run this well after the press, so the tutorial is checked once more.
  Task<> Execute(CancelToken token) override { return KnowsTheTower() ? Task<>() : RunLesson(tower, token); }

  Tower tower;
};

class DeredIrUravediIntroFlow final : public framework::ActionFlow {
 public:
  explicit DeredIrUravediIntroFlow(Tower tower) : tower(std::move(tower)) {}

 private:
  Task<> Execute(CancelToken token) override {
    if (!tower || tower->IsOver()) return {};
    // Stamped before the branch, so the lesson and the popup both count as a display.
    tower->Record().SetDisplayedTimestamp(base::UnixTimestamp::FromDateTime(Services::TimeProvider().UtcNow()));
    if (!KnowsTheTower()) return RunLesson(tower, token);
    // The flow lasts until the popup is hidden or the token is cancelled, not just until the popup
    // is open.
    return DeredIrUravediIntroPopup::Open(tower, false)->HideCompletion().WithCancellation(token);
  }

  Tower tower;
};

}  // namespace

std::shared_ptr<framework::ActionFlow> MakeAutoDisplayFlow(Tower tower) {
  return std::make_shared<DeredIrUravediIntroFlow>(std::move(tower));
}

class DeredIrUravediWidget final : public kit::HomeButton {
 public:
  Task<> Teach(const Tower& tower) {
    Refresh();
    const auto tutorial = std::make_shared<TowerLesson>(tower);
    // Set before the run starts, because OnPressed reads it to tell a press within the lesson from
    // an ordinary one.
    lesson = tutorial->Ended();
    Start(tutorials::Tutorial::Run(tutorial));
    return lesson;
  }

 private:
  std::optional<Look> CurrentLook() const override {
    const Tower tower = DeredIrUravediModel::Running();
    if (!tower) return {};
    return Look{.timeLeft = tower->Countdown(), .hasNews = tower->IsFreeEntry()};
  }

  void OnPressed() override {
    const Tower tower = DeredIrUravediModel::Running();
    if (!tower) return;
    // Once in a visit: if the queue drops the lesson, the next press gets through.
    if (!KnowsTheTower() && !std::exchange(hasQueuedTheLesson, true)) {
      const auto flow = std::make_shared<DeredIrUravediTutorialFlow>(tower);
      return Services::GetService<framework::IActionQueue>().Enqueue(flowPriority, flow);
    }
    // The flag is true only from Teach until the lesson has ended. Before any lesson the task is
    // empty and has to count as done.
    DeredIrUravediIntroPopup::Open(tower, !lesson.IsDone());
  }

  bool hasQueuedTheLesson = false;
  Task<> lesson;
};
COMPONENT(DeredIrUravediWidget);

namespace {

Task<> RunLesson(Tower tower, CancelToken token) {
  const auto home = kit::HomeScreen::Current();
  // Null both without a home screen and without the widget on it, so the next line covers the two
  // cases with one check.
  const auto button = home ? home->Find<DeredIrUravediWidget>(kit::HomePlace::Tower) : nullptr;
  if (button && !tower->IsOver()) return button->Teach(tower).WithCancellation(token);
  // Reached for one of two reasons, and the button tells them apart: if it was found, the event
  // must have ended before the flow got its turn.
  framework::Log::Info(button ? "DeredIrUravedi expired!" : "DeredIrUravediTutorialFlow is not in the MetaScene!");
  return {};
}

}  // namespace

}  // namespace tower
