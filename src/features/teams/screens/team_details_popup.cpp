/*
 * Shows one team with its members and lets the player join it, leave it or administrate others in
 * it. Open stores the team's id and the tracking object, OnOpened starts a fetch, and its result
 * is kept in cachedTeam and drawn by Show. Join and Leave replace cachedTeam on success and then
 * close. OnClosing decides from the membership at that moment which screen comes next, so neither
 * of them opens a screen itself. A second popup kicks or promotes a single member, and its close
 * makes the first one fetch and draw again.
 */
#include "features/teams/screens/team_details_popup.h"

#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/profile/player_avatar_icon.h"
#include "features/profile/player_avatar_service.h"
#include "features/profile/profile_settings.h"
#include "features/teams/screens/team_browsing.h"
#include "features/teams/screens/team_feed_popup.h"
#include "features/teams/team_service.h"
#include "features/teams/team_settings.h"
#include "kit/achievements.h"
#include "ui/controls/scrollable_list_view.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"

namespace teams {
namespace {

using base::Id;
using base::Task;
using engine::Ref;
using ui::Localization;
using enum TeamGuiEvent;

constexpr auto closesOnATapBeside = ui::PopupSettings::Default().WithAutoCloseOnBackground();

struct MemberRow {
  TeamMember member;
  bool isThePlayer = false;
  bool mayBeAdministrated = false;
};

std::vector<MemberRow> RowsOf(const Team& team) {
  const Id player = Services::Teams().CurrentPlayer().Id;
  std::vector<MemberRow> rows;
  for (const TeamMember& member : team.OrderedByLevel()) {
    const bool isThePlayer = member.Id == player;
    // The player's own row never gets the admin button, and the roles are compared for the other
    // rows only.
    rows.push_back({member, isThePlayer, !isThePlayer && CanAdministrate(team.RoleOf(player), member.Role)});
  }
  return rows;
}

// Answers the name of a state of the operation control. The own team is tested first, so its
// members can leave it even when it is full. With a maximum of 50, another team with 49 members
// gives Join and one with 50 gives Full.
std::string_view OperationOn(const Team& team) {
  const TeamPtr own = Services::Teams().CurrentPlayerTeam();
  if (own && own->Id == team.Id) return "Leave";
  return team.MemberCount < Services::Teams().Settings().maxTeamMembers ? "Join" : "Full";
}

}  // namespace

class TeamMemberListEntry final : public ui::ListItemOf<MemberRow> {
 public:
  static void Describe(base::Describing<TeamMemberListEntry>& type);

  Ref<engine::Button> EntryButton() const { return entryButton; }

 private:
  void OnCreated() override {
    // The rows only report the member's id. The popup above them holds the team and does the work.
    OnClick(entryButton, [this] { Owner().Above<TeamDetailsPopup>()->Inspect(Data().member.Id); });
    OnClick(adminButton, [this] { Owner().Above<TeamDetailsPopup>()->Administrate(Data().member.Id); });
  }

  void OnDataChanged() override {
    const TeamMember& member = Data().member;
    Owner().SetName("Member" + base::TextOf(member.Id));
    look->SetState(Data().isThePlayer ? "Own" : "Other");
    memberName->SetText(member.Name);
    // Levels are stored from 0 and shown from 1, so a stored 0 reads 1. The value is widened
    // before the addition, so that the largest stored level cannot overflow.
    level->SetText(std::to_string(int64_t{member.Level} + 1));
    leader->SetActive(IsLeader(member.Role));
    rosette->SetActive(member.Role == TeamMemberRole::Owner);
    adminButton->Owner().SetActive(Data().mayBeAdministrated);
    // Without an active profile the row cannot be tapped and shows no avatar, but its admin button
    // does not depend on that.
    entryButton->SetInteractable(profile::IsProfileActive());
    avatar->Owner().SetActive(profile::IsProfileActive());
    avatar->RequestedAvatarIcon(member.Id.Value);
  }

  Ref<ui::StateRoot> look;
  Ref<engine::Button> entryButton;
  Ref<engine::Button> adminButton;
  Ref<profile::PlayerAvatarIcon> avatar;
  Ref<engine::Label> memberName;
  Ref<engine::Label> level;
  Ref<engine::SceneObject> leader;
  Ref<engine::SceneObject> rosette;
};

DESCRIBE(TeamMemberListEntry) {
  type.FIELD(look).FIELD(entryButton).FIELD(adminButton).FIELD(avatar).FIELD(memberName).FIELD(level);
  type.FIELD(leader).FIELD(rosette);
}
COMPONENT(TeamMemberListEntry);

DESCRIBE(TeamDetailsPopup) {
  type.From<Popup>().FIELD(summary).FIELD(members).FIELD(operation).FIELD(joinButton).FIELD(leaveButton);
}
COMPONENT(TeamDetailsPopup);

// The fields are filled after the popup has been opened, and OnOpened reads all three. It must not
// run before Open returns.
Ref<TeamDetailsPopup> TeamDetailsPopup::Open(Id teamId, ITeamTrackingBase& tracking, bool forceRefresh) {
  const auto popup = ui::PopupManager::Instance().Open<TeamDetailsPopup>(closesOnATapBeside);
  popup->teamId = teamId;
  popup->tracking = &tracking;
  popup->isOutdated = forceRefresh;
  return popup;
}

void TeamDetailsPopup::OnOpened() {
  OnClick(joinButton, [this] { Join().Forget(); });
  OnClick(leaveButton, [this] { AskBeforeLeaving(); });
  tracking->Track(TeamDetailsPopupShown);
  RefreshAndUpdate(isOutdated);
}

Task<> TeamDetailsPopup::FetchAndShow(bool forceRefresh) {
  const auto team = co_await AskServer(Services::Teams().Team(teamId, forceRefresh));
  // Either the request has failed or there is no such team. Both leave nothing to show, so the
  // popup closes.
  if (!team || !*team) co_return Close();
  // Kept before anything is drawn, because the taps on the rows go back to this team: Inspect
  // publishes it and Administrate looks up the member in it.
  cachedTeam = *team;
  Show(*cachedTeam);
}

void TeamDetailsPopup::Show(const Team& team) {
  operation->SetState(OperationOn(team));
  summary->Show(team);
  members->SetDataSource(RowsOf(team));
  std::vector<int64_t> ids;
  // Gathers the ids so that the avatars of the whole team are asked for in one call.
  for (const TeamMember& member : team.Members) ids.push_back(member.Id.Value);
  Services::PlayerAvatar().RequestPlayersAvatars(ids);
}

Ref<engine::Button> TeamDetailsPopup::GetFirstEntryButton() const {
  const auto entries = members->ItemViews<TeamMemberListEntry>();
  return entries.empty() ? nullptr : entries.front()->EntryButton();
}

void TeamDetailsPopup::Inspect(Id memberId) {
  Services::EventBus().Publish(TeamMemberInspectEvent{memberId, cachedTeam});
}

void TeamDetailsPopup::Administrate(Id memberId) {
  // Member is dereferenced without a check. This holds because the rows are built from cachedTeam,
  // so a tapped id comes from that team.
  const auto popup = TeamMemberAdminPopup::Open(teamId, *cachedTeam->Member(memberId));
  // After a kick or a promotion the team has already been fetched, so HasActed being true asks for
  // no forced refresh. If the popup was closed without success, the refresh is forced.
  Own(popup->Closing.Subscribe([this, popup] { RefreshAndUpdate(!popup->HasActed()); }));
}

Task<> TeamDetailsPopup::Join() {
  const auto team = co_await AskServer(Services::Teams().JoinTeam(teamId));
  if (team) {
    kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::MakesTheDreamWork);
    // The new team contains the player, and OnClosing needs that to go on to the feed. After a
    // failure the old one stays, and the popup closes all the same.
    cachedTeam = *team;
  }
  Close();
}

void TeamDetailsPopup::AskBeforeLeaving() {
  tracking->Track(TeamDetailsLeaveButtonPressed);
  tracking->Track(LeaveTeamConfirmationPopupShown);
  // Copies the tracking pointer and not this, so the answer can be tracked even if the details
  // have closed behind the question.
  const auto stay = [tracking = tracking] { tracking->Track(LeaveTeamConfirmationPopupBackButtonPressed); };
  // Leaving does need the popup, so it holds a Ref and tests it first. If the popup has gone, the
  // tap does nothing.
  const auto leave = [self = Ref(this)] {
    if (self) self->Leave().Forget();
  };
  const char* question =
      isBubblegumEventOngoing() ? "Meta.Teams.LeavePopup.BubblegumDescription" : "Meta.Teams.LeavePopup.Description";
  ui::ShowGenericConfirmationPopup(Localization::Get("Meta.Teams.LeavePopup.Title"), Localization::Get(question),
                                   Localization::Get("Meta.Teams.LeavePopup.Back"),
                                   Localization::Get("Meta.Teams.LeavePopup.Leave"), stay, leave);
}

Task<> TeamDetailsPopup::Leave() {
  tracking->Track(LeaveTeamConfirmationPopupLeaveButtonPressed);
  const auto team = co_await AskServer(Services::Teams().LeaveTeam(teamId));
  if (team) cachedTeam = *team;
  // Once the player has left, OnClosing finds no membership, closes the feed and opens the choice
  // of teams.
  Close();
}

void TeamDetailsPopup::OnClosing(bool isCloseButtonClicked) {
  if (isCloseButtonClicked) tracking->Track(TeamDetailsCloseButtonPressed);
  // It was swept away with all others, and an answer has come while it faded.
  if (HideInitiation().IsDone()) return;
  // A caller that has set OnClose decides alone what comes next, and the steps below are skipped.
  if (OnClose) return OnClose();

  const ITeamService& teams = Services::Teams();
  if (!teams.IsCurrentPlayerInTeam()) {
    // The feed may still be open below and would show a team that the player no longer belongs to.
    ui::PopupManager::Instance().Close<TeamFeedPopup>();
    TeamJoinPopupBase::Open(*tracking);
  } else if (cachedTeam && cachedTeam->HasMember(teams.CurrentPlayer().Id)) {
    TeamFeedPopup::Open(*tracking);
  }
}

DESCRIBE(TeamMemberAdminPopup) {
  type.From<Popup>().FIELD(memberName).FIELD(kickButton).FIELD(makeLeaderButton);
}
COMPONENT(TeamMemberAdminPopup);

// Fills the popup directly, without an OnOpened. The handlers copy the member's id, because the
// reference points into the caller's team, which a refresh can replace while this popup is open.
Ref<TeamMemberAdminPopup> TeamMemberAdminPopup::Open(Id teamId, const TeamMember& member) {
  TeamMemberAdminPopup& popup = *ui::PopupManager::Instance().Open<TeamMemberAdminPopup>(closesOnATapBeside);
  popup.memberName->SetText(member.Name);
  popup.Owner().FirstBelow<profile::PlayerAvatarIcon>()->RequestAvatarIcon(member.Id.Value);
  popup.OnClick(popup.kickButton, [&popup, teamId, id = member.Id] {
    popup.CloseAfter(Services::Teams().KickTeamMember(teamId, id)).Forget();
  });
  popup.OnClick(popup.makeLeaderButton, [&popup, teamId, id = member.Id] {
    popup.CloseAfter(Services::Teams().SetTeamMemberRole(teamId, id, TeamMemberRole::Admin)).Forget();
  });
  return &popup;
}

Task<> TeamMemberAdminPopup::CloseAfter(Task<> call) {
  // Has to be set before Close, since the details read HasActed when they hear of the closing. A
  // failed call leaves it false and the popup open, so the player can try again.
  hasActed = co_await AskServer(call);
  if (hasActed) Close();
}

}  // namespace teams
