#include "contracts/tutorials/tutorial_service.h"
#include "features/bubblegum/bubblegum_button.h"
#include "features/bubblegum/bubblegum_popups.h"
#include "features/bubblegum/bubblegum_service.h"
#include "features/bubblegum/bubblegum_tracking.h"
#include "features/teams/team_service.h"
#include "framework/logging.h"
#include "kit/server_call.h"
#include "sdk/host/device_info_service.h"
#include "tutorials/meta_tutorial.h"

namespace bubblegum {

// One without a team is told once to find one, and gets the lesson when they have.
class BubblegumEventTutorial final : public tutorials::MetaTutorial {
 public:
  // Not while the button is locked: a visit has one lesson, and this one would keep the later ones back for days.
  static bool ShouldRun() {
    const BubblegumEventService& event = Services::BubblegumEvent();
    if (!event.IsEventAvailable() || !event.IsEventActive()) return false;
    if (!Services::DeviceInfoService().GetHasInternetAccess()) return false;
    if (Services::Teams().IsCurrentPlayerInTeam())
      return !event.HasSwitchedTeams() && !event.TeamFinishedCurrentEvent();
    return !Services::Tutorials().HasFinishedTutorial(noTeamNotification);
  }

 private:
  static constexpr std::string_view noTeamNotification = "BubblegumEventNoTeamNotification";

  static engine::Ref<BubblegumEventButtonController> EventButton() {
    return Home() ? Home()->Find<BubblegumEventButtonController>(HomePlace::Bubblegum) : nullptr;
  }

  void OnTutorialStarted() override { FtueFlags().HasMetaTutorial = true; }

  base::Routine Flow() override {
    co_yield WaitForAQuietHome();
    co_yield Expect([] { return EventButton() && EventButton()->IsStateDecided(); });
    co_yield WaitForNoPopup();
    if (!EventButton() || !EventButton()->IsShown()) co_return;
    if (!Services::Teams().IsCurrentPlayerInTeam()) {
      co_yield AskForATeam();
    } else if (!EventButton()->IsLockBadgeActive()) {
      co_yield ShowTheEvent();
    }
  }

  base::Routine ShowTheEvent() {
    MarkAsCompleted();
    Services::BubblegumEvent().ShowInfoWhenOpeningPopup = true;
    BubblegumEventTracking::TrackTutorialShownInMeta();
    co_yield ButtonStep("Tutorials.Meta.TeamEvent.Text1", NextToHost, HomeButton(HomePlace::Bubblegum));
    co_yield ExpectPopup<BubblegumEventInfoPopup>();
    co_yield WaitUntilClosed<BubblegumEventInfoPopup>();
    if (!Popup<BubblegumEventPopup>()) {
      framework::Log::Warning("Cannot find popup: BubblegumEventPopup. Skipping tutorial.");
      co_return;
    }
    BubblegumEventTracking::TrackTutorialShownInEventPopup();
    co_yield TextStep("Tutorials.Meta.TeamEvent.Text2", NextToHost);
  }

  base::Routine AskForATeam() {
    if (Services::Tutorials().HasFinishedTutorial(noTeamNotification)) co_return;
    // A team that merely couldn't be fetched looks like none.
    const base::Task<teams::TeamPtr> team = Services::Teams().FetchCurrentPlayerTeam();
    kit::IgnoreFailure(team);
    const auto hasTheTeam = [team] { return team.IsDone(); };
    co_yield Expect(hasTheTeam);
    if (team.Status() != base::TaskStatus::Succeeded || team.Result()) co_return;
    co_yield Say("Meta.TeamEvent.NotInTeam", NextToHost)
        .WithConfirm()
        .At(HomeButton(HomePlace::Bubblegum))
        .UntilBlockedTap();
    Services::Tutorials().MarkTutorialAsFinished(noTeamNotification);
  }
};

namespace {

const tutorials::Lesson<BubblegumEventTutorial> lesson;

}  // namespace
}  // namespace bubblegum
