// The meter on the home screen: its button and its two lessons.

#include "engine/core/registry.h"
#include "features/friend_meter/friend_o_meter_popups.h"
#include "features/friend_meter/friend_o_meter_service.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "rewards/widgets/progress_bars.h"
#include "tutorials/meta_tutorial.h"

namespace friend_meter {

class FriendOMeterButtonController final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<FriendOMeterButtonController>& type);

 private:
  // The look carries no progress, since OnRefreshed gives that to the ring itself. It is empty
  // while no season is active.
  std::optional<Look> CurrentLook() const override {
    const FriendOMeterService& meter = Services::FriendOMeterService();
    if (!meter.IsFeatureActive()) return {};
    return Look{.timeLeft = meter.RemainingTime(), .hasNews = meter.NumberOfClaimableStages() > 0};
  }

  void OnRefreshed() override {
    const FriendOMeterService& meter = Services::FriendOMeterService();
    // A meter with a single stage keeps an empty ring whatever its progress.
    const float progress = meter.Settings().NumberOfStages() > 1 ? meter.Progress() : 0;
    // IsShown() is asked first, so progress made while the button is hidden isn't stored and the
    // ring still moves once it shows. The exchange stores the new value and compares the old one:
    // going from 0.3 to 0.6 moves the ring, and the next refresh finds 0.6 again and returns. An
    // empty shownProgress equals no number, so the first refresh gets through.
    if (!IsShown() || std::exchange(shownProgress, progress) == progress) return;
    // Zero is set at once, so the ring doesn't run backwards.
    if (progress == 0) {
      ring->SetValue(0);
    } else {
      ring->AnimateValueTo(progress);
    }
  }

  void OnPressed() override { FriendOMeterPopup::Open(); }

  engine::Ref<rewards::RadialProgressBar> ring;
  std::optional<float> shownProgress;
};

DESCRIBE(FriendOMeterButtonController) {
  type.From<HomeButton>().FIELD(ring);
}
COMPONENT(FriendOMeterButtonController);

class FriendOMeterMetaButtonTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return Services::FriendOMeterService().IsFeatureActive(); }

 private:
  void OnTutorialStarted() override { FtueFlags().HasMetaTutorial = true; }

  base::Routine Flow() override {
    co_yield WaitForAQuietHome();
    // Comes before the steps, so leaving the lesson midway doesn't leave it open.
    MarkAsCompleted();
    // The meter opened below needs its season, if one is due.
    Services::FriendOMeterService().StartNewSeasonIfDue();
    co_yield ButtonStep("Tutorials.Meta.FriendshipMeter.Text1", NextToHost, HomeButton(HomePlace::FriendOMeter));
    // The player's own tap opens the meter, and the rules wait for that.
    co_yield ExpectPopup<FriendOMeterPopup>();
    FriendOMeterInfoPopup::Open();
    co_yield WaitUntilClosed<FriendOMeterInfoPopup>();
  }
};

// Once in each season, for one who hasn't looked at the meter yet.
class FriendOMeterIntroReminder final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() {
    const FriendOMeterService& meter = Services::FriendOMeterService();
    return meter.IsFeatureActive() && meter.IsNewEventIntroReminderNotViewed();
  }

 private:
  void OnTutorialStarted() override { FtueFlags().HasMetaTutorial = true; }

  base::Routine Flow() override {
    co_yield WaitForAQuietHome();
    FriendOMeterInfoPopup::Open();
    // Makes ShouldRun() false until a season comes whose reminder hasn't been viewed.
    Services::FriendOMeterService().MarkTutorialReminderViewed();
  }
};

namespace {

const kit::HomeWidget widget(kit::HomePlace::FriendOMeter, "friend_meter/friend_o_meter_button");
const tutorials::Lesson<FriendOMeterMetaButtonTutorial> buttonLesson;
const tutorials::Lesson<FriendOMeterIntroReminder> reminder;

}  // namespace
}  // namespace friend_meter
