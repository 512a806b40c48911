/*
 * Puts the teams' button on the home screen and leads from a press to the right screen. A press
 * passes the connection check, fetches the settings and the team, and then opens the feed for a
 * member or the way to a team for anyone else. The news mark is worked out from the services
 * whenever the look is asked for. The press and the team event share one flag, which keeps the
 * toast from coming twice.
 */
#include "engine/core/registry.h"
#include "features/teams/requests/team_resource_request_service.h"
#include "features/teams/screens/team_feed_popup.h"
#include "features/teams/team_service.h"
#include "features/teams/team_tracking.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "scenes/scene_manager.h"
#include "sdk/host/device_info_service.h"
#include "ui/localization/localization.h"
#include "ui/popups/internet_dependent.h"
#include "ui/toasts/toast_service.h"

namespace teams {
namespace {

const kit::HomeWidget widget(kit::HomePlace::Team, "teams/team_button");

// Membership is tested first, so the requests are looked up only for a player in a team.
bool HasCoinsToClaim() {
  const ITeamService& teams = Services::Teams();
  return teams.IsCurrentPlayerInTeam() &&
         !Services::TeamResourceRequests().RequestsMadeByUserIdReadyToClaim(teams.CurrentPlayer().Id).empty();
}

// Only the last activity is compared, so one unseen entry at the end is enough. The test for an
// empty feed must come first, as back() needs an element.
bool HasUnseenNews() {
  const TeamPtr team = Services::Teams().CurrentPlayerTeam();
  if (!team || team->TeamFeed.Activities.empty()) return false;
  return !Services::Teams().CurrentTeamPersistedData().IsTeamFeedActivitySeen(
      team->TeamFeed.Activities.back().FeedActivityId);
}

}  // namespace

class TeamMetaButton final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<TeamMetaButton>& type);

 private:
  std::optional<Look> CurrentLook() const override {
    if (!Services::Teams().FeatureEnabled()) return {};
    return Look{.words = ui::Localization::Get("General.MainScreen.TeamsButton"),
                .hasNews = HasCoinsToClaim() || HasUnseenNews()};
  }

  void OnPlaced() override {
    internet->Init(Services::EventBus(), Services::DeviceInfoService());
    Own(Services::EventBus().Listen<CurrentPlayerTeamUpdatedEvent>([this] { OnTeamFetched(); }));
  }

  void OnPressed() override {
    internet->PerformActionIfConnected([this] { EnterTeamFlow(); });
  }

  // Only the first fetch of a visit brings a toast.
  void OnTeamFetched() {
    // The exchange stands first so that it runs in any case: a fetch that arrives while the button
    // is hidden also uses up the toast.
    if (std::exchange(hasHeardOfTheTeam, true) || !IsShown()) return;
    if (!HasCoinsToClaim() || !scenes::OSceneManager::IsInMetaWithoutPopups()) return;
    Services::ToastNotificationService().Trigger(
        {.Title = ui::Localization::Get("Meta.Teams.ToastNotification.Request.Title"),
         .Description = ui::Localization::Get("Meta.Teams.ToastNotification.Request.Description")});
  }

  void EnterTeamFlow() {
    // Set before the fetch starts, so a team update caused by this press brings no toast.
    hasHeardOfTheTeam = true;
    Services::TeamTrackingService().Track(TeamGuiEvent::MetaButtonPressed);
    internet->SetStateAwaitingServerResponse();
    const base::Task<> fetch = FetchWhatTheScreensNeed();
    // The task is captured along with the button because its error is read in the continuation,
    // and the button may be gone by then.
    fetch.Then([self = engine::Ref(this), fetch] {
      const bool hasFailed = fetch.Error() != nullptr;
      if (self) self->GoOn(hasFailed);
    });
  }

  void GoOn(bool hasFailed) {
    if (hasFailed) return internet->SetStateServerResponseFail(ErrorHeaderDefaultKey, ErrorDescriptionDefaultKey);
    internet->SetStateIdle();
    if (Services::Teams().IsCurrentPlayerInTeam()) {
      TeamFeedPopup::Open(Services::TeamTrackingService(), false);
    } else {
      OpenTheWayToATeam();
    }
  }

  engine::Ref<ui::InternetDependentController> internet;
  bool hasHeardOfTheTeam = false;
};

DESCRIBE(TeamMetaButton) {
  type.From<HomeButton>().FIELD(internet);
}
COMPONENT(TeamMetaButton);

}  // namespace teams
