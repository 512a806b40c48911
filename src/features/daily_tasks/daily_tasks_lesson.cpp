/*
 * Gives the lesson that starts the first cycle and leads the player from the home button through
 * the info popup to the tasks themselves. Each step waits for the one before it.
 */
#include "features/daily_tasks/daily_tasks_popup.h"
#include "kit/views/info_popup.h"
#include "telemetry/gui_ids.h"
#include "tutorials/meta_tutorial.h"

namespace daily_tasks {
namespace {

class DailyTasksTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return Services::DailyTasks().IsFeatureAvailable(); }

 private:
  base::Routine Flow() override {
    co_yield WaitForAQuietHome();
    // The home button has no look without a cycle, so the wait below would not end if this came
    // later.
    Services::DailyTasks().TryStartNewDay();
    co_yield Expect([] { return HomeButton(HomePlace::DailyTasks) != nullptr; });
    // Before the first text, so the lesson counts as done even if the player leaves halfway.
    MarkAsCompleted();
    co_yield Say("Tutorials.Meta.DailyTasks.Text1", NextToHost)
        .WithConfirm()
        .At(HomeButton(HomePlace::DailyTasks))
        .UntilBlockedTap();
    kit::InfoPopup::Open(infoPopup);
    co_yield WaitUntilClosed<kit::InfoPopup>();
    DailyTasksPopup::Open(telemetry::GuiPlace::MetaScreen);
    co_yield WaitUntilClosed<DailyTasksPopup>();
  }
};

const tutorials::Lesson<DailyTasksTutorial> lesson;

}  // namespace
}  // namespace daily_tasks
