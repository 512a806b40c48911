/*
 * Teaches the event on the home screen. ShouldRun decides whether the lesson may begin, and Flow
 * then waits for a quiet home and either shows the event or tells a player without a team to find
 * one. The two ways are marked as finished under different ids, so the note about a team does not
 * use up the lesson.
 */
#include "contracts/tutorials/tutorial_service.h"
#include "features/bubblegum/bubblegum_button.h"
#include "features/bubblegum/bubblegum_popups.h"
#include "features/bubblegum/bubblegum_service.h"
#include "features/bubblegum/bubblegum_tracking.h"
#include "features/teams/team_service.h"
#include "framework/logging.h"
#include "sdk/host/device_info_service.h"
#include "tutorials/meta_tutorial.h"

namespace bubblegum {

// One without a team is told once to find one, and gets the lesson when they have.
class BubblegumEventTutorial final : public tutorials::MetaTutorial {
 public:
  // Not before the server has answered: a lesson that waits keeps all popups back. And not while the button is locked:
  // a visit has one lesson, and this one would keep the later ones back for days.
  static bool ShouldRun() {
    const BubblegumEventService& event = Services::BubblegumEvent();
    if (!event.IsEventAvailable() || !event.IsEventActive()) return false;
    if (!EventButton() || !EventButton()->IsStateDecided()) return false;
    if (!Services::DeviceInfoService().GetHasInternetAccess()) return false;
    // A member gets the lesson only while this event can still be played with this team.
    if (Services::Teams().IsCurrentPlayerInTeam())
      return !event.HasSwitchedTeams() && !event.TeamFinishedCurrentEvent();
    // Having no team counts only once the team is known. Otherwise a member whose team is still
    // loading could be told to find one.
    return event.IsTeamKnown() && !Services::Tutorials().HasFinishedTutorial(noTeamNotification);
  }

 private:
  static constexpr std::string_view noTeamNotification = "BubblegumEventNoTeamNotification";

  static engine::Ref<BubblegumEventButtonController> EventButton() {
    return Home() ? Home()->Find<BubblegumEventButtonController>(HomePlace::Bubblegum) : nullptr;
  }

  base::Routine Flow() override {
    // The wait can be long, so the button, the team and the lock are all looked at again after it.
    co_yield WaitForAQuietHome();
    if (!EventButton() || !EventButton()->IsShown()) co_return;
    if (!Services::Teams().IsCurrentPlayerInTeam()) {
      co_yield AskForATeam();
    } else if (!EventButton()->IsLockBadgeActive()) {
      co_yield ShowTheEvent();
    }
  }

  base::Routine ShowTheEvent() {
    // Marked at the start, so a lesson that breaks off further down does not come again.
    MarkAsCompleted();
    // This has to be set before the button is tapped: the event popup reads it as it opens and
    // then opens the info popup, for which the steps below wait.
    Services::BubblegumEvent().ShowInfoWhenOpeningPopup = true;
    BubblegumEventTracking::TrackTutorialShownInMeta();
    co_yield ButtonStep("Tutorials.Meta.TeamEvent.Text1", NextToHost, HomeButton(HomePlace::Bubblegum));
    co_yield ExpectPopup<BubblegumEventInfoPopup>();
    co_yield WaitUntilClosed<BubblegumEventInfoPopup>();
    // The event popup may have gone while the info popup was open, and the last text is about it.
    if (!Popup<BubblegumEventPopup>()) {
      framework::Log::Warning("Cannot find popup: BubblegumEventPopup. Skipping tutorial.");
      co_return;
    }
    BubblegumEventTracking::TrackTutorialShownInEventPopup();
    co_yield TextStep("Tutorials.Meta.TeamEvent.Text2", NextToHost);
  }

  base::Routine AskForATeam() {
    co_yield Say("Meta.TeamEvent.NotInTeam", NextToHost)
        .WithConfirm()
        .At(HomeButton(HomePlace::Bubblegum))
        .UntilBlockedTap();
    // Only the note is finished here, and only after the player has answered it. The lesson itself
    // stays due for when they have a team.
    Services::Tutorials().MarkTutorialAsFinished(noTeamNotification);
  }
};

namespace {

const tutorials::Lesson<BubblegumEventTutorial> lesson;

}  // namespace

void StartTheLessonIfDue() {
  constexpr std::string_view id = "BubblegumEventTutorial";
  tutorials::ITutorialService& lessons = Services::Tutorials();
  // A finished lesson is not started again, and one that may not run yet is left for a later call.
  if (!lessons.HasFinishedTutorial(id) && BubblegumEventTutorial::ShouldRun()) lessons.ForceEnterTutorialState(id);
}

}  // namespace bubblegum
