/*
 * Holds what the teams' screens have in common: clearing the screen, fetching before the first of
 * them opens, choosing where a player without a team goes, and drawing a team's icon and summary.
 * A player without a name is asked for one first, and the answer leads on to the feed or the list
 * of teams.
 */
#include "features/teams/screens/team_popup.h"

#include <fmt/format.h>

#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/profile/player_name_service.h"
#include "features/teams/screens/team_browsing.h"
#include "features/teams/screens/team_feed_popup.h"
#include "features/teams/team_service.h"
#include "features/teams/team_settings.h"
#include "features/teams/team_tracking.h"
#include "rewards/play/play_popup_controller.h"
#include "ui/formatting/item_format.h"
#include "ui/formatting/share_format.h"

namespace teams {
namespace {

// Decides by the membership at the moment the name is set, not when the question was opened.
void OnNameSet() {
  CloseAllPopups();
  if (Services::Teams().IsCurrentPlayerInTeam()) {
    TeamFeedPopup::Open(Services::TeamTrackingService());
  } else {
    TeamJoinPopupBase::Open(Services::TeamTrackingService());
  }
}

}  // namespace

void CloseAllPopups() {
  for (const engine::Ref<engine::Component>& each : ui::PopupManager::Instance().ActivePopups()) {
    const auto popup = each.As<ui::OstrelPopupController>();
    if (!popup || each.As<TeamPopup>() || popup->HideInitiation().IsDone()) continue;
    // The play popup gives controls and boosters back only as by its close button.
    popup->Close(each.As<rewards::PlayPopupController>() != nullptr);
  }
  ui::PopupManager::Instance().CloseAll();
}

// The fetches run in turn, so a failure of the settings leaves the team unfetched.
base::Task<> FetchWhatTheScreensNeed() {
  co_await Services::Teams().FetchRemoteSettings();
  co_await Services::Teams().FetchCurrentPlayerTeam();
}

void OpenTheWayToATeam() {
  if (Services::PlayerName().HasPlayerName()) {
    TeamJoinPopupBase::Open(Services::TeamTrackingService());
  } else {
    profile::PlayerNamePopup::Open(&Services::TeamTrackingService(), "teams/team_player_name_popup")->OnNameSet =
        OnNameSet;
  }
}

DESCRIBE(TeamIcon) {
  type.FIELD(icon);
}
COMPONENT(TeamIcon);

void TeamIcon::Init(int32_t id) {
  iconId = id;
  // The cast comes before the remainder so that negative ids also land in 0 to 15: 20 gives 4, and
  // -1 gives 15. iconId keeps the id as it was given.
  icon->SetSpriteNamed(fmt::format("teams-icon-{}", static_cast<uint32_t>(id) % NumAvailableIcons));
}

DESCRIBE(TeamSummary) {
  type.FIELD(teamIcon).FIELD(teamName).FIELD(memberCount).FIELD(description).FIELD(score);
}
COMPONENT(TeamSummary);

void TeamSummary::Show(const Team& team) {
  teamIcon->Init(team.Icon);
  teamName->SetText(team.Name);
  memberCount->SetText(ui::FormatProgress(team.MemberCount, Services::Teams().Settings().maxTeamMembers));
  if (description) description->SetText(team.Description);
  if (score) score->SetText(ui::LocalizationUtilities::CurrencyAmountToNumericString(team.Score));
}

}  // namespace teams
