// The lessons that teach tasks and postcards.

#include "features/areas/areas_lesson.h"

#include "contracts/economy/inventory_service.h"
#include "features/areas/area_events.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/carousel/area_carousel_popup.h"
#include "features/areas/tasks/tasks_popup.h"
#include "telemetry/funnel_steps.h"
#include "tutorials/meta_tutorial.h"

namespace areas {
namespace {

using base::Routine;
using tutorials::TutorialTarget;
namespace FunnelSteps = telemetry::FunnelSteps;

int32_t TasksLeft() {
  return Services::AreaProgression().TotalTaskCount() - Services::AreaProgression().CompletedTasksCount();
}

// Adds up all the tasks that are left, not just the next one: if they cost 2 and 3, it takes 5
// energy. A finished area would cost 0 and pass with any balance, so TasksLeft has to be above 0
// as well.
bool CanAffordThePostcard() {
  const AreaProgressionService& areas = Services::AreaProgression();
  int64_t cost = 0;
  for (const TaskDefinition& task : areas.CurrentArea().tasks) {
    if (!areas.GetData().IsTaskCompleted(task.id)) cost += areas.CurrentArea().CostOf(task);
  }
  return TasksLeft() > 0 && Services::Inventory().GetItem(rules::ItemType::Lightning)->RealBalance() >= cost;
}

bool IsTheLastTaskDue() {
  return TasksLeft() == 1 && CanAffordThePostcard() && Services::Tutorials().ShowOneTaskLeftPostcardTutorial();
}

bool IsTheReminderDue() {
  return CanAffordThePostcard() && Services::Tutorials().ShowPostcardTutorial();
}

class TasksTutorial : public tutorials::MetaTutorial {
 protected:
  // Takes the key by value, so the coroutine keeps its own copy over all its steps.
  Routine PointAtTheTasksButton(std::string key) {
    co_yield ButtonStep(key, NextToHost, HomeButton(HomePlace::Tasks));
    // An open popup is not enough: PointAtTheFirstTask takes the front of its items, which needs
    // at least one.
    co_yield Expect([] { return Popup<TasksPopup>() && !Popup<TasksPopup>()->Items().empty(); });
    // It slides in.
    co_yield BlockInputFor(0.35f);
  }

  // Not a coroutine: it looks for the popup at the moment of the call. Call it only after
  // PointAtTheTasksButton has ended, or there is no button to point at.
  Routine PointAtTheFirstTask() {
    const auto popup = Popup<TasksPopup>();
    return ButtonStep("Tutorials.Meta.Tasks.Text3", NextToHost,
                      popup ? popup->Items().front()->UpgradeButton() : nullptr);
  }
};

// It never marks itself: its row holds only before level 2.
class Level2MetaTutorial final : public TasksTutorial {
  void OnTutorialStarted() override {
    FtueFlags().SkipPlayLevelPopup = true;
    FtueFlags().HasMetaTutorial = LevelWon();
  }

  // Does nothing if the level was lost. When no task can be paid, it skips the popup and goes
  // straight to the play button, so the player is not sent to a list where nothing can be done.
  Routine Flow() override {
    if (!LevelWon()) co_return;
    FunnelSteps::Level2GreatJobPopupShown.Track();
    co_yield Say("Tutorials.Meta.Tasks.Text1", Right).WithConfirm().UntilBlockedTap();
    FunnelSteps::Level2GreatJobPopupHidden.Track();

    if (!Services::AreaProgression().TasksReadyForCompletion().empty()) co_yield CompleteFirstTask();

    FunnelSteps::Level2PlayNextLevelShown.Track();
    co_yield ButtonStep("Tutorials.Meta.Tasks.Text4", NextToHost, PlayButton());
    FunnelSteps::Level2PlayNextLevelButtonPressed.Track();
  }

  Routine CompleteFirstTask() {
    FunnelSteps::Level2OpenTaskPopupShown.Track();
    co_yield PointAtTheTasksButton("Tutorials.Meta.Tasks.Text2");
    FunnelSteps::Level2TaskPopupOpened.Track();
    FunnelSteps::Level2FinishTask.Track();
    co_yield PointAtTheFirstTask();
    FunnelSteps::Level2TaskFinished.Track();
    // With energy to spare the popup comes back, and the play button waits until the player has closed it.
    co_yield WaitUntilClosed<TasksPopup>();
    // Waits on a flag rather than on the event, which may have come while the popup was still
    // closing; a wait begun only now would miss it and hold up the lesson.
    co_yield base::Until([this] { return isTaskShown; });
  }

  bool isTaskShown = false;
  // Listens from the moment the lesson is made, before any of its steps has run. The handler uses
  // this, so the subscription belongs to the lesson.
  base::Subscription tasksShown =
      Services::EventBus().Listen<TaskCompletedAnimationDoneEvent>([this] { isTaskShown = true; });
};

const tutorials::Lesson<Level2MetaTutorial> level2;

class FinishPostcardTutorial final : public TasksTutorial {
  // With one task left and enough energy both conditions can hold, so the order decides: the
  // lesson for the last task goes before the reminder. They are asked again here, and if neither
  // holds any longer the lesson ends without a word.
  Routine Flow() override {
    if (IsTheLastTaskDue()) {
      co_yield FinishThePostcard();
      // Counted after the steps, so a lesson that is broken off on the way does not count as
      // shown.
      Services::Tutorials().IncreaseOneTaskLeftPostcardTutorialShownCount();
      if (HomeButton(HomePlace::Collections)) co_yield ShowWherePostcardsAreKept();
    } else if (IsTheReminderDue()) {
      // The player is free to go on, and may be about to press Play.
      const auto hasGoneOn = [] { return ui::PopupManager::Instance().HasActivePopups(); };
      // Ends by the player's confirmation or as soon as any popup is open, and is counted as shown
      // either way.
      co_yield Say("Tutorials.Meta.PostcardReminder.Text1", Right)
          .WithConfirm()
          .Or(base::Until(hasGoneOn))
          .UntilTapDuringPlay();
      Services::Tutorials().IncreasePostcardTutorialShownCount();
    }
  }

  // Relies on a single task being left: the first in the popup is then the final one, and
  // finishing it brings the event awaited below. With more tasks left, that event would not
  // follow.
  Routine FinishThePostcard() {
    co_yield PointAtTheTasksButton("Tutorials.Meta.PostcardReminder.Text2");
    co_yield PointAtTheFirstTask();
    co_yield engine_support::WaitForEvent<AreaCompletedAnimationDoneEvent>();
    // The home screen's buttons come back after the new postcard's title.
    co_yield BlockInputFor(1.2f);
  }

  Routine ShowWherePostcardsAreKept() {
    co_yield ButtonStep("Tutorials.Meta.PostcardCompleted.Text1", NextToHost, HomeButton(HomePlace::Collections));
    // The next step looks up this button once, when it is built, so the button has to be there
    // first.
    co_yield Expect([] { return TutorialTarget::Find(postcardsButtonTarget) != nullptr; });
    co_yield Say("Tutorials.Meta.Postcards", Right)
        .At(TutorialTarget::Find(postcardsButtonTarget))
        .Or(WaitForPopup<AreaCarouselPopup>())
        .UntilClick();
    co_yield ExpectPopup<AreaCarouselPopup>();
  }
};

}  // namespace

// Limits the hints to the first area. The lesson itself does not look at the index, so a caller
// who skips this question could start it in a later one.
bool PostcardHints::CanShowCompleteOrFinishPostcardTutorial() const {
  return Services::AreaProgression().AreaIndex() == 0 && (IsTheLastTaskDue() || IsTheReminderDue());
}

Routine PostcardHints::ShowCompleteOrFinishPostcardTutorial() {
  return tutorials::Tutorial::Run(std::make_shared<FinishPostcardTutorial>());
}

}  // namespace areas
