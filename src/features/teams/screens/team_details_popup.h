#pragma once

#include "features/teams/screens/team_popup.h"

namespace ui {
class ScrollableListView;
class StateRoot;
}  // namespace ui

namespace teams {

class ITeamTrackingBase;

// The player has tapped a member in a team's list.
struct TeamMemberInspectEvent {
  base::Id TeamMemberId;
  TeamPtr Team;
};

// A team and its members, to join or to leave. When it closes it sends the player on: without a team to the choice of
// teams, and as its member to its feed.
class TeamDetailsPopup final : public TeamPopup {
 public:
  static void Describe(base::Describing<TeamDetailsPopup>& type);
  static engine::Ref<TeamDetailsPopup> Open(base::Id teamId, ITeamTrackingBase& tracking, bool forceRefresh = true);

  // In place of sending the player on.
  std::function<void()> OnClose;

  // Not forced, it shows the team as it has just been fetched.
  void RefreshAndUpdate(bool forceRefresh = true) { FetchAndShow(forceRefresh).Forget(); }
  void Inspect(base::Id memberId);
  void Administrate(base::Id memberId);
  // None before the members have come.
  engine::Ref<engine::Button> GetFirstEntryButton() const;

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  base::Task<> FetchAndShow(bool forceRefresh);
  void Show(const Team& team);
  base::Task<> Join();
  void AskBeforeLeaving();
  base::Task<> Leave();

  engine::Ref<TeamSummary> summary;
  engine::Ref<ui::ScrollableListView> members;
  engine::Ref<ui::StateRoot> operation;
  engine::Ref<engine::Button> joinButton;
  engine::Ref<engine::Button> leaveButton;
  base::Id teamId;
  bool isOutdated = true;
  ITeamTrackingBase* tracking = nullptr;
  TeamPtr cachedTeam;
};

// What a leader may do with a member.
class TeamMemberAdminPopup final : public TeamPopup {
 public:
  static void Describe(base::Describing<TeamMemberAdminPopup>& type);
  static engine::Ref<TeamMemberAdminPopup> Open(base::Id teamId, const TeamMember& member);

  // The team was changed here, and fetched after that.
  bool HasActed() const { return hasActed; }

 private:
  base::Task<> CloseAfter(base::Task<> call);

  engine::Ref<engine::Label> memberName;
  engine::Ref<engine::Button> kickButton;
  engine::Ref<engine::Button> makeLeaderButton;
  bool hasActed = false;
};

}  // namespace teams
