/*
 * Leads a player to the friend meter with two lessons written as coroutines. One points at the
 * home button, waits for the meter to open and then shows the rules, while the other shows the
 * rules straight away. Both wait for a quiet home first.
 */
#include "features/friend_meter/friend_o_meter_popups.h"
#include "features/friend_meter/friend_o_meter_service.h"
#include "tutorials/meta_tutorial.h"

namespace friend_meter {
namespace {

class FriendOMeterMetaButtonTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() { return Services::FriendOMeterService().IsFeatureActive(); }

 private:
  base::Routine Flow() override {
    co_yield WaitForAQuietHome();
    // Marked before the first step, so a lesson broken off midway already counts as done.
    MarkAsCompleted();
    // A season that is due is started before the popup that shows it opens.
    Services::FriendOMeterService().StartNewSeasonIfDue();
    co_yield ButtonStep("Tutorials.Meta.FriendshipMeter.Text1", NextToHost, HomeButton(HomePlace::FriendOMeter));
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
  base::Routine Flow() override {
    co_yield WaitForAQuietHome();
    FriendOMeterInfoPopup::Open();
    Services::FriendOMeterService().MarkTutorialReminderViewed();
  }
};

const tutorials::Lesson<FriendOMeterMetaButtonTutorial> buttonLesson;
const tutorials::Lesson<FriendOMeterIntroReminder> reminder;

}  // namespace
}  // namespace friend_meter
