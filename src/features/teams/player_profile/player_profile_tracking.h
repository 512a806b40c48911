/*
 * Declares the tracking of the profile popup and joins two roles in one service: the avatar
 * selection reports to it through IPlayerAvatarTracking, and team screens opened from a profile
 * report through ITeamTrackingBase. Calls about a profile take it as `shown`; those without it
 * read the player's own.
 */
#pragma once

#include "contracts/player_data/card_back_settings.h"
#include "features/profile/player_avatar_popup.h"
#include "features/teams/team_tracking.h"
#include "telemetry/gui_ids.h"

namespace teams {

// A forward declaration is enough, as the profile is passed by reference here.
class IPlayerProfileService;

// Of the profile, and of whatever is opened from it. `shown` is the player's own profile or a mate's.
class PlayerProfileTrackingService final : public ITeamTrackingBase, public profile::IPlayerAvatarTracking {
 public:
  void TrackMetaButton();
  void TrackMainScreenOpened(const IPlayerProfileService& shown);
  void TrackGUIInteraction(telemetry::GuiElement element, const IPlayerProfileService& shown);
  void TrackPlayerTeamGUIInteraction(const Team& team);
  void TrackPlayerNameUpdated();
  void TrackCardBackGUIInteraction(telemetry::GuiElement element, player_data::CardBackType cardBack,
                                   const IPlayerProfileService& shown);
  void TrackCardBackInfoPopupOpened(player_data::CardBackType cardBack, const IPlayerProfileService& shown);

  void TrackAvatarSelectionScreenOpened() override;
  void TrackAvatarSelectionScreenClosed() override;
  void TrackAvatarSelectedGUIInteraction(int32_t avatarId) override;
  void TrackAvatarSelectionScrolled() override;
  void TrackAvatarUpdated() override;

  // Sends a team screen's events under the profile's names, so that a team opened from here counts
  // as "profile_team" and not as "team_info".
  void Track(TeamGuiEvent event) override { TrackFromTheProfile(event); }
  void TeamFeedClaimSeasonPassGiftButtonPressed(const Team& team, const TeamFeedActivity& gift) override;
};

}  // namespace teams

SERVICE_GETTER(PlayerProfileTracking, teams::PlayerProfileTrackingService)
