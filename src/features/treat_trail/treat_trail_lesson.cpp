/*
 * Starts the trail for a player at its unlock level and then explains it with up to three texts:
 * at the home button, at a step that can be claimed, and beside the steps. The trail is started
 * and the lesson marked before the first text, so leaving in the middle costs the player the
 * explanation but not the trail.
 */
#include "features/treat_trail/treat_trail_popup.h"
#include "features/treat_trail/treat_trail_tracking.h"
#include "tutorials/meta_tutorial.h"

namespace treat_trail {
namespace {

class TreatTrailTutorial final : public tutorials::MetaTutorial {
 public:
  // IsFeatureAvailable holds at exactly the unlock level, not above it.
  static bool ShouldRun() { return Services::TreatTrail().IsFeatureAvailable() && !Services::TreatTrail().IsActive(); }

 private:
  base::Routine Flow() override {
    // In this order: nothing else starts the trail, so a kill after the mark alone would lose it for good.
    Services::TreatTrail().StartFeature();
    MarkAsCompleted();
    co_yield WaitForAQuietHome();
    const engine::Ref<engine::Button> widgetButton = HomeButton(HomePlace::TreatTrail);
    if (!widgetButton) co_return;
    tracking::TutorialShown(1);
    co_yield Say("Tutorials.Meta.TreatTrail.Text1", NextToHost).WithConfirm().At(widgetButton).UntilBlockedTap();

    const engine::Ref<TreatTrailPopup> popup = TreatTrailPopup::Open();
    // The texts stand where he does.
    popup->ToggleNutcracker(false);
    // Registered right after he is hidden, so that he comes back even if the lesson is cut short.
    // The popup may be gone by then, hence the check.
    AtTheEnd([popup] {
      if (popup) popup->ToggleNutcracker(true);
    });
    // Starting the trail records a first login, so a login step that asks for one day can be
    // claimed here. If the day has nothing to claim, this text is skipped.
    if (const engine::Ref<TreatTrailStepView> step = popup->FindFirstClaimableView()) {
      tracking::TutorialShown(2);
      co_yield SayBesideTheSteps("Tutorials.Meta.TreatTrail.Text2", Left)
          .At(step->claimButton)
          .UntilClick(step->claimButton);
      co_yield WaitForTheHighlightToGo();
    }
    // The number belongs to the text, so it is 3 even when the second text was skipped.
    tracking::TutorialShown(3);
    co_yield SayBesideTheSteps("Tutorials.Meta.TreatTrail.Text3", NextToHost).WithConfirm().UntilBlockedTap();
  }

  tutorials::GuidedStep SayBesideTheSteps(std::string_view key, ScreenPos place) {
    tutorials::GuidedStep step = Say(key, place);
    const auto popup = Popup<TreatTrailPopup>();
    // The parts are found by their node names, which have to match those in the popup's prefab.
    for (const char* part : {"Ribbon", "Track", "StepsContainer"}) {
      if (popup) step.Naming(popup->Owner().Find(part));
    }
    return step;
  }
};

const tutorials::Lesson<TreatTrailTutorial> lesson;

}  // namespace
}  // namespace treat_trail
