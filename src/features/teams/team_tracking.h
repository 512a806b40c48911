/*
 * Declares what the teams' screens report and who takes the reports. Popups need only the base
 * interface, which takes gui events and a claimed gift, while the service adds joining, founding,
 * searching and leaving. The callbacks of the name popup are turned into gui events too, so a
 * single Track decides how all of them are sent.
 */
#pragma once

#include "contracts/services.h"
#include "features/profile/player_name_popup.h"
#include "features/teams/team.h"

namespace teams {

// What is shown and pressed on the teams' screens.
enum class TeamGuiEvent {
  // Events are found in the tables by value, so their order here is free. A new one stays
  // untracked until it has a row, and needs one in both tables if the profile can lead to it.
  TutorialMetaButtonShown,
  MetaButtonPressed,
  CreateTeamPopupShown,
  CreateTeamPopupTeamIconButtonPressed,
  CreateTeamPopupCreateButtonPressed,
  CreateTeamPopupCloseButtonPressed,
  NavigationBarJoinButtonPressed,
  NavigationBarSearchButtonPressed,
  NavigationBarCreateButtonPressed,
  SearchTeamPopupShown,
  SearchTeamPopupSearchButtonPressed,
  SearchTeamPopupCloseButtonPressed,
  SearchTeamPopupSearchResultsShown,
  SearchTeamPopupViewTeamButtonPressed,
  JoinTeamPopupShown,
  JoinTeamPopupViewTeamButtonPressed,
  JoinTeamPopupCloseButtonPressed,
  PlayerNamePopupShown,
  PlayerNamePopupConfirmButtonPressed,
  PlayerNamePopupCloseButtonPressed,
  TeamFeedPopupShown,
  TeamFeedPopupInfoButtonPressed,
  TeamFeedPopupCloseButtonPressed,
  TeamDetailsPopupShown,
  TeamDetailsLeaveButtonPressed,
  TeamDetailsCloseButtonPressed,
  LeaveTeamConfirmationPopupShown,
  LeaveTeamConfirmationPopupBackButtonPressed,
  LeaveTeamConfirmationPopupLeaveButtonPressed,
};

// Popups hand it on to those that they open, so that a chain which began in the profile is tracked as the profile's.
class ITeamTrackingBase : public profile::IPlayerNameTracking {
 public:
  virtual void Track(TeamGuiEvent event) = 0;
  // Stands apart from Track because it needs the team and the feed entry, which a gui event cannot
  // carry.
  virtual void TeamFeedClaimSeasonPassGiftButtonPressed(const Team& team, const TeamFeedActivity& gift) = 0;

  // These three are final, so an implementation can treat the name popup differently only within
  // Track.
  void PlayerNamePopupShown() final { Track(TeamGuiEvent::PlayerNamePopupShown); }
  void PlayerNamePopupConfirmButtonPressed() final { Track(TeamGuiEvent::PlayerNamePopupConfirmButtonPressed); }
  void PlayerNamePopupCloseButtonPressed() final { Track(TeamGuiEvent::PlayerNamePopupCloseButtonPressed); }
};

class ITeamTrackingService : public ITeamTrackingBase {
 public:
  virtual void JoinedTeam(const Team& team) = 0;
  virtual void CreatedTeam(const Team& team) = 0;
  virtual void SearchedTeam(int32_t numberOfResults) = 0;
  virtual void LeftTeam(const Team& team) = 0;
};

// Keeps no state: the tracking service and the level are looked up at each call.
class TeamTrackingService final : public ITeamTrackingService {
 public:
  void Track(TeamGuiEvent event) override;
  void TeamFeedClaimSeasonPassGiftButtonPressed(const Team& team, const TeamFeedActivity& gift) override;
  void JoinedTeam(const Team& team) override;
  void CreatedTeam(const Team& team) override;
  void SearchedTeam(int32_t numberOfResults) override;
  void LeftTeam(const Team& team) override;
};

// The same events, as the profile tracks them.
void TrackFromTheProfile(TeamGuiEvent event);
void TrackGiftClaimed(int32_t levelOrdinal, const Team& team, const TeamFeedActivity& gift);

}  // namespace teams

SERVICE_GETTER(TeamTrackingService, teams::ITeamTrackingService)
