/*
 * Turns what happens on a profile, and on the avatar selection opened from it, into telemetry. The
 * public methods choose a place and an element, let small helpers build the JSON details, and end
 * in a shown event, a press or a generic update event. Details come either from the profile that
 * is passed as `shown`, which may be a mate's, or from the player's own through Own(). Nothing is
 * stored here: values are read at the moment of the call, so an update must be tracked after the
 * change has been made.
 */
#include "features/teams/player_profile/player_profile_tracking.h"

#include "features/teams/player_profile/player_profile_service.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"

namespace teams {
namespace {

using base::JsonObjectBuilder;
using telemetry::GuiElement;
using telemetry::GuiPlace;

// Goes out as the first argument of an update, and its numbers are positions that count this text
// as 1: the avatar id right after it is 2, the level 6. The order of the values in TrackUpdate has
// to keep step with it.
constexpr char argumentNames[] =
    "{2:'avatar_id',3:'player_name',4:'team_name',5:'team_id',6:'level',7:'available_decks',8:'equipped_deck_id', "
    "9:'star_tournament_player' 15:'event_id'}";

// The player's own profile, also while a mate's is on screen.
const IPlayerProfileService& Own() {
  return Services::PlayerProfile();
}

std::string YesIf(bool condition) {
  return condition ? "yes" : "no";
}

GuiPlace PlaceOf(const IPlayerProfileService& shown) {
  return shown.IsCurrentPlayer() ? GuiPlace::MyProfileScreen : GuiPlace::TheirProfileScreen;
}

// Without a team the text is empty, so the field is still sent. TeamIdOf does the same.
std::string TeamNameOf(const IPlayerProfileService& shown) {
  return shown.PlayerTeam() ? shown.PlayerTeam()->Name : "";
}

std::string TeamIdOf(const IPlayerProfileService& shown) {
  return shown.PlayerTeam() ? base::TextOf(shown.PlayerTeam()->Id) : "";
}

// The common start of most details. It returns the builder rather than text so that callers can
// add their own fields. The level goes out as text.
JsonObjectBuilder Details(const IPlayerProfileService& shown, std::string_view screen) {
  return JsonObjectBuilder().Add("level", std::to_string(shown.LevelOrdinal())).Add("screen", screen);
}

// The avatar is a parameter because the one tapped may differ from the one in use. The level is
// the player's own, as nobody else's avatar can be picked.
std::string AvatarDetails(int32_t avatarId) {
  return Details(Own(), "profile_avatar").Add("avatar_id", std::to_string(avatarId)).ToString();
}

// The blank after "equipped" is part of the name under which it is collected.
std::string DeckDetails(CardBackType cardBack, const IPlayerProfileService& shown) {
  // Equipped is judged by the profile on show: a mate's deck gives "yes" if that mate uses it,
  // whatever the player uses.
  return Details(shown, "profile_deck")
      .Add("deck_id", base::TextOf(cardBack))
      .Add("equipped ", YesIf(cardBack == shown.EquippedCardBack()))
      .ToString();
}

// Reads the whole profile anew, so the new name or avatar must already be in the service when this
// runs.
void TrackUpdate(std::string_view trigger) {
  const IPlayerProfileService& own = Own();
  std::vector<std::string> decks;
  for (const CardBackType cardBack : own.UnlockedAndEquippedCardBacks()) decks.push_back(base::TextOf(cardBack));
  // The decks travel as one argument in braces: two decks a and b become "{a,b}", and none becomes
  // "{}".
  telemetry::TrackGenericEvent(Services::Tracking(), "player_profile", trigger,
                               {argumentNames, own.PlayerAvatarId(), own.PlayerName(), TeamNameOf(own), TeamIdOf(own),
                                own.LevelOrdinal(), "{" + base::Join(decks, ",") + "}", own.EquippedCardBack(),
                                YesIf(own.HasReachedEndOfContent()), YesIf(own.IsTeamLeader())});
}

void TrackPress(GuiPlace place, GuiElement element, const base::OptionalText& details) {
  telemetry::TrackGuiInteraction(Services::Tracking(), place, element, details);
}

}  // namespace

void PlayerProfileTrackingService::TrackMetaButton() {
  // The badge is a fixed "no" here; no state is looked up for it.
  TrackPress(GuiPlace::MetaScreen, GuiElement::PlayerProfileButton,
             Details(Own(), "main").Add("badge", "no").ToString());
}

void PlayerProfileTrackingService::TrackMainScreenOpened(const IPlayerProfileService& shown) {
  JsonObjectBuilder details;
  // Says in the details what PlaceOf says by the place, so the two must agree on whose profile it
  // is.
  details.Add("screen", shown.IsCurrentPlayer() ? "my_profile_screen" : "their_profile_screen");
  details.Add("avatar_id", shown.PlayerAvatarId()).Add("name", shown.PlayerName());
  details.Add("team_name", TeamNameOf(shown)).Add("team_id", TeamIdOf(shown));
  details.Add("level", std::to_string(shown.LevelOrdinal()))
      .Add("equipped_deck", base::TextOf(shown.EquippedCardBack()));
  // The value comes from having reached the end of the content, not from any tournament record.
  details.Add("star_tournament_player", YesIf(shown.HasReachedEndOfContent()));
  details.Add("team_leader", YesIf(shown.IsTeamLeader()));
  telemetry::TrackGuiShown(Services::Tracking(), PlaceOf(shown), details.ToString());
}

void PlayerProfileTrackingService::TrackGUIInteraction(GuiElement element, const IPlayerProfileService& shown) {
  TrackPress(PlaceOf(shown), element, {});
}

void PlayerProfileTrackingService::TrackPlayerTeamGUIInteraction(const Team& team) {
  // The null check comes first because a player without a team has no Id to compare; the answer is
  // then "no".
  const bool isOwn = Own().PlayerTeam() && Own().PlayerTeam()->Id == team.Id;
  TrackPress(GuiPlace::TeamsScreen, GuiElement::TheirProfileButton,
             Details(Own(), "team_info").Add("teammate", YesIf(isOwn)).ToString());
}

void PlayerProfileTrackingService::TrackPlayerNameUpdated() {
  TrackUpdate("update_name");
}

void PlayerProfileTrackingService::TrackCardBackGUIInteraction(GuiElement element, CardBackType cardBack,
                                                               const IPlayerProfileService& shown) {
  TrackPress(PlaceOf(shown), element, DeckDetails(cardBack, shown));
}

// Sends the same details as a press on the deck, but as something shown.
void PlayerProfileTrackingService::TrackCardBackInfoPopupOpened(CardBackType cardBack,
                                                                const IPlayerProfileService& shown) {
  telemetry::TrackGuiShown(Services::Tracking(), PlaceOf(shown), DeckDetails(cardBack, shown));
}

void PlayerProfileTrackingService::TrackAvatarSelectionScreenOpened() {
  // Opening and closing report the avatar in use at that moment, so the two differ if another was
  // saved in between. A tap reports the avatar tapped, saved or not.
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::MyProfileScreen, AvatarDetails(Own().PlayerAvatarId()));
}

void PlayerProfileTrackingService::TrackAvatarSelectionScreenClosed() {
  TrackPress(GuiPlace::MyProfileScreen, GuiElement::CloseButton, AvatarDetails(Own().PlayerAvatarId()));
}

void PlayerProfileTrackingService::TrackAvatarSelectedGUIInteraction(int32_t avatarId) {
  TrackPress(GuiPlace::MyProfileScreen, GuiElement::ProfileAvatarButton, AvatarDetails(avatarId));
}

void PlayerProfileTrackingService::TrackAvatarSelectionScrolled() {
  TrackGUIInteraction(GuiElement::FingerScroll, Own());
}

void PlayerProfileTrackingService::TrackAvatarUpdated() {
  TrackUpdate("update_avatar");
}

void PlayerProfileTrackingService::TeamFeedClaimSeasonPassGiftButtonPressed(const Team& team,
                                                                            const TeamFeedActivity& gift) {
  // The level sent with a claimed gift is the claimer's own.
  TrackGiftClaimed(Own().LevelOrdinal(), team, gift);
}

}  // namespace teams
