/*
 * Puts the tower's button on the home screen and leads new players from it into their first climb.
 * A press or the automatic flow opens the intro popup, or runs the lesson first if the tutorial
 * isn't finished. Both ways to the lesson meet in RunLesson, which finds the button and calls its
 * Teach. The flow then waits on a task that the lesson completes when it is disposed of, and the
 * button keeps the same task to know whether a lesson is on.
 */
#include "features/tower/tower_entrance.h"

#include "contracts/tutorials/tutorial_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/tower/tower_model.h"
#include "features/tower/tower_popups.h"
#include "features/tower/tower_tracker.h"
#include "framework/logging.h"
#include "kit/flows.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "telemetry/gui_tracking.h"
#include "tutorials/meta_tutorial.h"

namespace tower {
namespace {

using base::CancelToken;
using base::Task;
using Tower = std::shared_ptr<DeredIrUravediModel>;

// Until the intro popup has sprung into place.
constexpr float entranceSeconds = 0.5f;

const kit::HomeWidget widget(kit::HomePlace::Tower, "tower/tower_button");

bool KnowsTheTower() {
  return Services::Tutorials().HasFinishedTutorial(tutorialId);
}

// Leads through the button and the intro popup into the first climb.
class TowerLesson final : public tutorials::MetaTutorial {
 public:
  explicit TowerLesson(Tower tower) : tower(std::move(tower)) {}

  std::string TutorialId() const override { return tutorialId; }
  Task<> Ended() const { return ended.GetTask(); }

 private:
  base::Routine Flow() override {
    co_yield WaitForAQuietHome();
    // Marked before the steps, not after them: the press that the next step asks for ends in
    // OnPressed, which could otherwise queue another lesson instead of opening the popup awaited
    // here. A lesson broken off later therefore doesn't come again.
    Services::Tutorials().MarkTutorialAsFinished(tutorialId);
    Track("step_1");
    co_yield ButtonStep("Tutorials.Meta.TOF.Text1", NextToHost, HomeButton(HomePlace::Tower));
    co_yield ExpectPopup<DeredIrUravediIntroPopup>();
    co_yield BlockInputFor(entranceSeconds);
    const auto intro = Popup<DeredIrUravediIntroPopup>();
    // The popup may have gone while the input was blocked.
    if (!intro) co_return;
    Track("step_2");
    // The click takes the home screen away, and this lesson with it.
    const base::Subscription click = intro->Button()->Clicked.Subscribe([this] { Track("step_complete"); });
    co_yield ButtonStep("Tutorials.Meta.TOF.Text2", Left, intro->Button());
  }

  bool CanGoOn() override { return !tower->IsOver(); }
  // Completed here rather than at the end of Flow, so that whoever waits for the lesson is also
  // released when it stops early.
  void Dispose() override { ended.TrySetResult(); }

  void Track(std::string_view step) const {
    telemetry::TrackGuiShown(Services::Tracking(), telemetry::GuiPlace::DeredIrUravediTutorial,
                             Details(*tower).Add("step_id", step).Player().Screen().ToString());
  }

  Tower tower;
  base::TaskSource<> ended;
};

// Declared ahead because the flows call it, while its body needs the widget class, which comes
// after them.
Task<> RunLesson(Tower tower, CancelToken token);

class DeredIrUravediTutorialFlow final : public framework::ActionFlow {
 public:
  explicit DeredIrUravediTutorialFlow(Tower tower) : tower(std::move(tower)) {}

 private:
  // Asked again here, since the tutorial may have been finished while this flow lay in the queue.
  Task<> Execute(CancelToken token) override { return KnowsTheTower() ? Task<>() : RunLesson(tower, token); }

  Tower tower;
};

class DeredIrUravediIntroFlow final : public framework::ActionFlow {
 public:
  explicit DeredIrUravediIntroFlow(Tower tower) : tower(std::move(tower)) {}

 private:
  Task<> Execute(CancelToken token) override {
    if (!tower || tower->IsOver()) return {};
    // Noted before anything opens, so a lesson that can't start still counts as shown.
    tower->Record().SetDisplayedTimestamp(base::UnixTimestamp::FromDateTime(Services::TimeProvider().UtcNow()));
    if (!KnowsTheTower()) return RunLesson(tower, token);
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
    // Taken before the run starts, so that a press from the first step on finds the lesson
    // unfinished.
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
    DeredIrUravediIntroPopup::Open(tower, !lesson.IsDone());
  }

  bool hasQueuedTheLesson = false;
  // Empty until Teach is called. The empty task has to count as done, or an ordinary press would
  // open the popup as if within a lesson.
  Task<> lesson;
};
COMPONENT(DeredIrUravediWidget);

namespace {

// Without the button, or once the event is over, it logs which of the two it was and returns at
// once, so the flow that called it ends too.
Task<> RunLesson(Tower tower, CancelToken token) {
  const auto home = kit::HomeScreen::Current();
  const auto button = home ? home->Find<DeredIrUravediWidget>(kit::HomePlace::Tower) : nullptr;
  if (button && !tower->IsOver()) return button->Teach(tower).WithCancellation(token);
  framework::Log::Info(button ? "DeredIrUravedi expired!" : "DeredIrUravediTutorialFlow is not in the MetaScene!");
  return {};
}

}  // namespace

}  // namespace tower
