/*
 * Teaches the chase in two steps, first at the home button and then at the start button of the
 * popup. Both lessons mark themselves as completed before they show their step, so one that is
 * broken off there is not repeated.
 */
#include "features/chase/chase_lesson.h"

#include "features/chase/chase.h"
#include "features/chase/chase_popups.h"

namespace chase {

// One that has been started without it has nothing left to teach.
bool EpisodeChaseMetaButtonTutorial::ShouldRun() {
  // A won chase that has not been left keeps its id and so holds the lesson back too.
  const IEpisodeChaseService& chase = Services::EpisodeChase();
  return chase.IsEventAvailable() && !chase.ChaseId().IsValid() && !ui::PopupManager::Instance().HasActivePopups() &&
         !FtueFlags().HasMetaTutorial;
}

base::Routine EpisodeChaseMetaButtonTutorial::Flow() {
  co_yield WaitOutWinCelebration();
  MarkAsCompleted();
  co_yield ButtonStep("Tutorials.Meta.EpisodeChase.Text1", NextToHost, HomeButton(HomePlace::Chase));
}

namespace {

class EpisodeChaseStartPopupTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return Popup<EpisodeChaseStartPopup>() != nullptr; }

 private:
  base::Routine Flow() override {
    MarkAsCompleted();
    const auto popup = Popup<EpisodeChaseStartPopup>();
    if (!popup) co_return;
    // Taken before the step, because the popup may be gone once its button is pressed, while the
    // lesson lasts until the popups after it are closed.
    const base::Task<> completion = popup->Completion();
    co_yield ButtonStep("Tutorials.Meta.EpisodeChase.Text2", NextToHost, popup->StartButton());
    const auto isOver = [completion] { return completion.IsDone(); };
    co_yield base::Until(isOver);
  }
};

const tutorials::Lesson<EpisodeChaseMetaButtonTutorial> buttonLesson;
const tutorials::Lesson<EpisodeChaseStartPopupTutorial> startLesson;

}  // namespace
}  // namespace chase
