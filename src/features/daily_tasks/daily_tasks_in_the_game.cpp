// The tasks at home: the turn of the day, what the last day still pays, the button and the reminders.

#include "contracts/economy/game_feature.h"
#include "contracts/features/daily_tasks_switch.h"
#include "contracts/tutorials/tutorial_service.h"
#include "device/reminders/local_notifications_settings.h"
#include "device/reminders/reminder.h"
#include "economy/payments/payments.h"
#include "economy/rewards/merging.h"
#include "engine/core/registry.h"
#include "features/daily_tasks/daily_tasks_popup.h"
#include "features/daily_tasks/daily_tasks_tracking.h"
#include "features/daily_tasks/progress_committer.h"
#include "framework/context/registration.h"
#include "kit/flows.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "rewards/popup/claim_and_show.h"
#include "scenes/scene_manager.h"
#include "ui/localization/localization.h"

namespace daily_tasks {

using telemetry::GuiPlace;

// Pays the milestones of the days that have run out, all in one popup.
class DailyTasksRewardFlow final : public framework::ActionFlow {
 private:
  // Grants everything owed before anything is shown, merging it into one bundle, and then waits
  // for the popup to close. Cancelling therefore ends only the wait, not the grants.
  base::Task<> Execute(base::CancelToken token) override {
    economy::Granted all;
    for (const economy::OwedReward& owed : economy::AllOwed(owedMilestone)) {
      economy::MergeInto(all.rewards.Rewards, economy::Grant(owed).value().Rewards);
    }
    const rewards::RewardsPopupOptions options{
        .customTitleKey = "Meta.DailyTasks.Title",
        .rewardDescription = ui::Localization::Get("Meta.DailyTasks.RewardReached").Value};
    return rewards::Show(economy::GameFeature::DailyTasks, all, options).Closed().WithCancellation(token);
  }
};

// Days change at home and in a level, which counts for the day on which it ends.
class DailyTasksClock final : public framework::ITickable {
 public:
  // The flow gets a condition and a factory: it is wanted while some milestone is still owed, and
  // a new one is made for each run.
  explicit DailyTasksClock(DailyTasksService& tasks)
      : tasks(tasks),
        lateRewards(
            "DailyTasksExpiredRewards", [] { return economy::FindOwed(owedMilestone).has_value(); },
            [] { return std::make_shared<DailyTasksRewardFlow>(); }) {}

  void Tick() override {
    // Anywhere else the day doesn't turn and no late rewards are looked for; both wait for the
    // next tick at home or in a level.
    if (!kit::IsAtHome() && !scenes::OSceneManager::IsInCore()) return;
    // The first cycle is the lesson's to start, unless the record has been lost since.
    const bool isLost = !tasks.ActiveCycle() && Services::Tutorials().HasFinishedTutorial("DailyTasksTutorial");
    // A new day needs a reason, either a lost record or an expired cycle, and also an available
    // feature.
    if ((isLost || tasks.HasCycleExpired()) && tasks.IsFeatureAvailable()) tasks.TryStartNewDay();
    // After the turn of the day, so that what the ended day leaves owed can be found in the same
    // tick.
    lateRewards.Check();
  }

 private:
  // Not owned, so the service must outlive the clock.
  DailyTasksService& tasks;
  kit::HomeFlow lateRewards;
};

class DailyTasksWidget final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<DailyTasksWidget>& type);

 private:
  // Without a look there is nothing to show, which is the case until the lesson starts the first
  // cycle. The lesson relies on this when it waits for the button to appear.
  std::optional<Look> CurrentLook() const override {
    const DailyTasksService& tasks = Services::DailyTasks();
    if (!tasks.IsFeatureAvailable() || !tasks.ActiveCycle()) return {};
    return Look{.timeLeft = tasks.RemainingTime(), .count = tasks.UnclaimedTaskCount()};
  }

  // Speaks of the current tier only: the step up to Gold clears the decks' completion, so the
  // badge can go off again within the day.
  void OnRefreshed() override { finishedBadge->SetActive(Services::DailyTasks().AreAllTasksCompleted()); }
  base::OptionalText TrackingDetails() const override { return tracking::PhaseDetails(); }

  void OnPressed() override {
    // A press under an open popup is ignored, so quick taps don't stack a second one. The
    // availability that Open requires is already assured by CurrentLook.
    if (!ui::PopupManager::Instance().HasActivePopups()) DailyTasksPopup::Open(GuiPlace::DailyTasksWidget);
  }

  engine::Ref<engine::SceneObject> finishedBadge;
};

DESCRIBE(DailyTasksWidget) {
  type.From<HomeButton>().FIELD(finishedBadge);
}
COMPONENT(DailyTasksWidget);

namespace {

// The service is added first, because the committer and the clock both take a reference to it.
const framework::ServiceGroup services("daily_tasks", [](framework::Registration& game) {
  auto& tasks = game.Add<DailyTasksService>(game.Saved<DailyTasksUserData>(), Settings::DailyTasks(),
                                            game.Get<base::ITimeProvider>());
  game.Add<DailyTasksProgressCommitter>(tasks);
  game.Add<DailyTasksClock>(tasks);
  // Set as a function, so the settings are read each time someone asks and not once at the start.
  areDailyTasksSwitchedOn = [] { return Settings::DailyTasks().isFeatureEnabled; };
});

const kit::HomeWidget widget(kit::HomePlace::DailyTasks, "daily_tasks/daily_tasks_widget");

// Progress survives the step up to Gold, so a player who has only just entered that tier already
// counts as having begun. An empty cycle doesn't count, as no deck in it has progress.
bool IsBegunAndUnfinished(const DailyTaskCycleData& cycle) {
  const auto hasProgress = [](const TaskDeckData& deck) { return deck.cumulativeProgress > 0; };
  return std::ranges::any_of(cycle.decks, hasProgress) && !cycle.AreAllDecksCompleted();
}

const device::Reminder reminders(device::ReminderOrder::DailyTasks, [](device::IReminderPlan& plan) {
  const DailyTasksService& tasks = Services::DailyTasks();
  if (!tasks.IsFeatureAvailable()) return;
  const device::LocalNotificationsSettings& hours = Settings::LocalNotifications();
  // Tomorrow's reminder goes to everyone who has the feature, even with no cycle or a finished
  // one. Today's, below, is only for a day that was begun and can still be finished.
  plan.SafeTomorrow("LocalNotifications.Events.DailyTasksStarting", hours.dailyTasksMorningScheduleTimeInHours);
  if (tasks.ActiveCycle() && IsBegunAndUnfinished(*tasks.ActiveCycle())) {
    plan.SafeToday("LocalNotifications.Events.DailyTasksEnding", hours.dailyTasksEveningScheduleTimeInHours);
  }
});

}  // namespace
}  // namespace daily_tasks
