/*
 * Teaches the event in one pass: a hint leads from the home button to the map, the rules are read
 * there, and a second hint points at the first count and the second chest. A flag on the service
 * asks the map for the rules. The yields run in the order in which the player sees them.
 */
#include "features/globe_trotting/globe_trotting_service.h"
#include "features/globe_trotting/globe_trotting_tracking.h"
#include "features/globe_trotting/journey_popup.h"
#include "kit/home_button.h"
#include "kit/views/info_popup.h"
#include "tutorials/meta_tutorial.h"

namespace globe_trotting {
namespace {

namespace Tracking = GlobeTrottingTracking;

class GlobeTrottingTutorial final : public tutorials::MetaTutorial {
 public:
  // An event that is about to start counts too, since the flow waits for its button.
  static bool ShouldRun() {
    return Services::GlobeTrottingService().EventOngoing() || Services::GlobeTrottingService().ShouldStartEvent();
  }

 private:
  base::Routine Flow() override {
    // Marked before the first wait, so the lesson counts as done even if it is cut short.
    MarkAsCompleted();
    co_yield WaitForAQuietHome();
    // After a win the event starts only now.
    co_yield Expect([] {
      const auto button = Home() ? Home()->Find<kit::HomeButton>(HomePlace::GlobeTrotting) : nullptr;
      return button && button->IsShown();
    });
    // Set before the hint asks for the tap, because the map which that opens has to find the flag.
    Services::GlobeTrottingService().ShowInfoWhenOpeningPopup = true;
    Tracking::TrackTutorialStep(Tracking::Screen::Meta, 1);
    co_yield ButtonStep("Tutorials.Meta.WinStreak1", NextToHost, HomeButton(HomePlace::GlobeTrotting));
    co_yield ExpectPopup<kit::InfoPopup>();
    co_yield WaitUntilClosed<kit::InfoPopup>();
    Tracking::TrackTutorialStep(Tracking::Screen::Event, 3);
    const auto map = GlobeTrottingPopupBase::Find();
    // The map may be gone once the rules are closed; then the second hint has nothing to point at.
    if (!map) co_return;
    co_yield Say("Tutorials.Meta.WinStreak2", NextToHost)
        .Dimmed()
        .Naming(map->Owner().Find("Milestone1/Count"))
        .Naming(map->Owner().Find("Milestone2/ChestButton"))
        .UntilTap();
  }
};

const tutorials::Lesson<GlobeTrottingTutorial> lesson;

}  // namespace
}  // namespace globe_trotting
