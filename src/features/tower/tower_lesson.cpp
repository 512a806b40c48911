/*
 * Runs the tower's tutorial as one coroutine: it waits for a quiet home, points at the home
 * button, waits for the intro popup and ends on that popup's own button, tracking its progress on
 * the way.
 */
#include "features/tower/tower_lesson.h"

#include "engine/widgets/button.h"
#include "features/tower/tower_model.h"
#include "features/tower/tower_popups.h"
#include "features/tower/tower_tracker.h"
#include "telemetry/gui_tracking.h"

namespace tower {
namespace {

// Until the intro popup has sprung into place.
constexpr float entranceSeconds = 0.5f;

}  // namespace

std::string TowerLesson::TutorialId() const {
  return tutorialId;
}

bool TowerLesson::CanGoOn() {
  return !tower->IsOver();
}

base::Routine TowerLesson::Flow() {
  co_yield WaitForAQuietHome();
  // Marked before the first step, so a lesson that breaks off later still counts as finished.
  Services::Tutorials().MarkTutorialAsFinished(tutorialId);
  Track("step_1");
  co_yield ButtonStep("Tutorials.Meta.TOF.Text1", NextToHost, HomeButton(HomePlace::Tower));
  co_yield ExpectPopup<DeredIrUravediIntroPopup>();
  co_yield BlockInputFor(entranceSeconds);
  const auto intro = Popup<DeredIrUravediIntroPopup>();
  // The popup can be gone after the blocked half second.
  if (!intro) co_return;
  Track("step_2");
  // The click takes the home screen away, and this lesson with it.
  const base::Subscription click = intro->Button()->Clicked.Subscribe([this] { Track("step_complete"); });
  co_yield ButtonStep("Tutorials.Meta.TOF.Text2", Left, intro->Button());
}

void TowerLesson::Track(std::string_view step) const {
  telemetry::TrackGuiShown(Services::Tracking(), telemetry::GuiPlace::DeredIrUravediTutorial,
                           Details(*tower).Add("step_id", step).Player().Screen().ToString());
}

}  // namespace tower
