// The journey on the home screen: its button, and the lesson that points at it.

#include "engine/core/registry.h"
#include "features/globe_trotting/globe_trotting_service.h"
#include "features/globe_trotting/globe_trotting_tracking.h"
#include "features/globe_trotting/journey_popup.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "kit/views/info_popup.h"
#include "rewards/widgets/progress_bars.h"
#include "tutorials/meta_tutorial.h"

namespace globe_trotting {

namespace Tracking = GlobeTrottingTracking;

class GlobeTrottingButton final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<GlobeTrottingButton>& type) { type.From<kit::HomeButton>().FIELD(ring); }

 private:
  std::optional<Look> CurrentLook() const override {
    const GlobeTrottingService& globe = Services::GlobeTrottingService();
    if (!globe.EventOngoing()) return {};
    return Look{.timeLeft = globe.TimeLeft(), .hasNews = globe.HasMilestoneRewards()};
  }

  void OnRefreshed() override {
    const float progress = Services::GlobeTrottingService().GetJourneyProgressRatio();
    if (progress == shownProgress) return;
    if (!shownProgress || progress == 0 || !ring->IsEffective()) {
      ring->SetValue(progress);
    } else {
      ring->AnimateValueTo(progress);
    }
    shownProgress = progress;
  }

  void OnPressed() override {
    Tracking::TrackGenericEvent(Tracking::TriggerName::Enter);
    Tracking::TrackWidgetGuiInteraction(Services::GlobeTrottingService().HasMilestoneRewards());
    GlobeTrottingPopupBase::OpenCurrent();
  }

  engine::Ref<rewards::RadialProgressBar> ring;
  std::optional<float> shownProgress;
};
COMPONENT(GlobeTrottingButton);

class GlobeTrottingTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() {
    return Services::GlobeTrottingService().EventOngoing() || Services::GlobeTrottingService().ShouldStartEvent();
  }

 private:
  void OnTutorialStarted() override {
    FtueFlags().HasMetaTutorial = true;
    MarkAsCompleted();
  }

  base::Routine Flow() override {
    co_yield WaitForAQuietHome();
    // After a win the event starts only now.
    co_yield Expect([] {
      const auto button = Home() ? Home()->Find<kit::HomeButton>(HomePlace::GlobeTrotting) : nullptr;
      return button && button->IsShown();
    });
    Services::GlobeTrottingService().ShowInfoWhenOpeningPopup = true;
    Tracking::TrackTutorialStep(Tracking::Screen::Meta, 1);
    co_yield ButtonStep("Tutorials.Meta.WinStreak1", NextToHost, HomeButton(HomePlace::GlobeTrotting));
    co_yield ExpectPopup<kit::InfoPopup>();
    co_yield WaitUntilClosed<kit::InfoPopup>();
    Tracking::TrackTutorialStep(Tracking::Screen::Event, 3);
    co_yield TextStep("Tutorials.Meta.WinStreak2", NextToHost);
  }
};

namespace {

const kit::HomeWidget widget(kit::HomePlace::GlobeTrotting, "globe_trotting/globe_trotting_button");
const tutorials::Lesson<GlobeTrottingTutorial> lesson;

}  // namespace
}  // namespace globe_trotting
