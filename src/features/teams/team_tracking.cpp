/*
 * Turns what happens around teams into telemetry. A gui event is looked up in one of two tables,
 * one for the teams' own screens and one for the profile, and the row found decides its place,
 * element and details, so the same event is reported differently by where it happened. What
 * concerns a team as such goes out as a generic event with the team's id beside its arguments. The
 * player's level is read when an event is sent, except in the free function for a claimed gift,
 * which is given it.
 */
#include "features/teams/team_tracking.h"

#include "contracts/levels/level_progression_service.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_builder.h"

namespace teams {
namespace {

using telemetry::GuiElement;
using telemetry::GuiPlace;
using enum TeamGuiEvent;

// Without an element it was shown.
struct GuiRow {
  TeamGuiEvent event;
  GuiPlace place;
  std::optional<GuiElement> element;
  // An empty text is left out of the details, so a row names only what it has.
  std::string_view screen = {};
  std::string_view button = {};
};

// An empty optional, so that a row without an element still reads as a sentence.
constexpr std::optional<GuiElement> shown;
// This is a place, while the field of the same name in GuiRow is a text.
constexpr auto screen = GuiPlace::TeamsScreen;
constexpr auto popup = GuiPlace::TeamsPopUp;
constexpr auto myProfile = GuiPlace::MyProfileScreen;
constexpr auto teamsButton = GuiElement::TeamsButton;
constexpr auto navigation = GuiElement::NavigationButton;
constexpr auto closeButton = GuiElement::CloseButton;

// Has one row for each value of TeamGuiEvent. Rows of one popup need not share a place: the name
// popup is shown on the teams screen, but its buttons are tracked on the popup.
constexpr GuiRow teamRows[] = {
    {TutorialMetaButtonShown, popup, shown, "main"},
    {MetaButtonPressed, GuiPlace::MetaScreen, teamsButton},
    {CreateTeamPopupShown, screen, shown, "create_team"},
    {CreateTeamPopupTeamIconButtonPressed, screen, teamsButton, "create_team", "choose_flag"},
    {CreateTeamPopupCreateButtonPressed, screen, teamsButton, "create_team", "create_team"},
    {CreateTeamPopupCloseButtonPressed, screen, closeButton, "create_team"},
    {NavigationBarJoinButtonPressed, screen, navigation, "", "navigation_join_team"},
    {NavigationBarSearchButtonPressed, screen, navigation, "", "navigation_search_team"},
    {NavigationBarCreateButtonPressed, screen, navigation, "", "navigation_create_team"},
    {SearchTeamPopupShown, screen, shown, "search_team"},
    {SearchTeamPopupSearchButtonPressed, screen, teamsButton, "search_team", "search_team"},
    {SearchTeamPopupCloseButtonPressed, screen, closeButton, "search_team"},
    {SearchTeamPopupSearchResultsShown, screen, shown, "search_results"},
    {SearchTeamPopupViewTeamButtonPressed, screen, teamsButton, "search_results", "view_team"},
    {JoinTeamPopupShown, screen, shown, "join_team"},
    {JoinTeamPopupViewTeamButtonPressed, screen, teamsButton, "join_team", "view_team"},
    {JoinTeamPopupCloseButtonPressed, screen, closeButton, "join_team"},
    {PlayerNamePopupShown, screen, shown, "player_name"},
    {PlayerNamePopupConfirmButtonPressed, popup, GuiElement::ConfirmButton, "player_name"},
    {PlayerNamePopupCloseButtonPressed, popup, closeButton, "player_name"},
    {TeamFeedPopupShown, screen, shown, "team_news"},
    {TeamFeedPopupInfoButtonPressed, screen, GuiElement::InfoButton, "team_news"},
    {TeamFeedPopupCloseButtonPressed, screen, closeButton, "team_news"},
    {TeamDetailsPopupShown, screen, shown, "team_info"},
    {TeamDetailsLeaveButtonPressed, screen, teamsButton, "team_info", "leave_team"},
    {TeamDetailsCloseButtonPressed, screen, closeButton, "team_info"},
    {LeaveTeamConfirmationPopupShown, popup, shown, "team_info"},
    {LeaveTeamConfirmationPopupBackButtonPressed, popup, GuiElement::BackButton, "team_info"},
    {LeaveTeamConfirmationPopupLeaveButtonPressed, popup, GuiElement::ConfirmButton, "team_info"},
};

// Here the details popup is called profile_team instead of team_info, and its leave button is an
// element of its own, so the two origins can be told apart even without the place.
constexpr GuiRow profileRows[] = {
    {PlayerNamePopupShown, myProfile, shown, "player_name"},
    {PlayerNamePopupConfirmButtonPressed, myProfile, GuiElement::ConfirmButton, "player_name"},
    {PlayerNamePopupCloseButtonPressed, myProfile, closeButton, "player_name"},
    {TeamDetailsPopupShown, myProfile, shown, "profile_team"},
    {TeamDetailsLeaveButtonPressed, myProfile, GuiElement::LeaveTeamButton, "profile_team", "leave_team"},
    {TeamDetailsCloseButtonPressed, myProfile, closeButton, "profile_team"},
    {LeaveTeamConfirmationPopupShown, myProfile, shown, "profile_team"},
    {LeaveTeamConfirmationPopupBackButtonPressed, myProfile, GuiElement::BackButton, "profile_team"},
    {LeaveTeamConfirmationPopupLeaveButtonPressed, myProfile, GuiElement::ConfirmButton, "profile_team"},
    {TeamFeedPopupShown, myProfile, shown, "team_news"},
    {TeamFeedPopupInfoButtonPressed, myProfile, GuiElement::InfoButton, "team_news"},
    {TeamFeedPopupCloseButtonPressed, myProfile, closeButton, "team_news"},
    {JoinTeamPopupShown, myProfile, shown, "join_team"},
    {JoinTeamPopupViewTeamButtonPressed, myProfile, teamsButton, "join_team", "view_team"},
    {JoinTeamPopupCloseButtonPressed, myProfile, closeButton, "join_team"},
};

int32_t Level() {
  return Services::CurrentLevelProgression().LevelOrdinal();
}

void Send(std::span<const GuiRow> rows, TeamGuiEvent event) {
  const auto row = std::ranges::find(rows, event, &GuiRow::event);
  // An event without a row is dropped silently. That is how the profile's shorter table passes
  // over searching and founding.
  if (row == rows.end()) return;
  telemetry::TrackingBuilder details;
  details.WithProperty("level", Level());
  // The navigation buttons have no screen, so their details hold level and button alone, and
  // MetaButtonPressed sends just the level.
  if (!row->screen.empty()) details.WithProperty("screen", row->screen);
  if (!row->button.empty()) details.WithProperty("button", row->button);
  // The element decides the kind of report: MetaButtonPressed has one and becomes an interaction,
  // CreateTeamPopupShown has none and becomes a showing.
  if (row->element) {
    telemetry::TrackGuiInteraction(Services::Tracking(), row->place, *row->element, details.ToString());
  } else {
    telemetry::TrackGuiShown(Services::Tracking(), row->place, details.ToString());
  }
}

// The id is placed by number and not in sequence, so it stays at 15 whether a trigger passes three
// arguments or four. The arguments live only until the caller's statement ends, so the event is
// tracked here and not kept.
void TrackTeam(std::string_view trigger, const Team& team, std::initializer_list<telemetry::Argument> arguments) {
  telemetry::Generic("teams_base", trigger).With(arguments).At(15, team.Id.Value).Track(Services::Tracking());
}

const char* YesIf(bool condition) {
  return condition ? "yes" : "no";
}

}  // namespace

void TeamTrackingService::Track(TeamGuiEvent event) {
  Send(teamRows, event);
}

void TrackFromTheProfile(TeamGuiEvent event) {
  Send(profileRows, event);
}

// The service's own method passes the current level; other callers bring theirs. User and activity
// are those of the feed entry.
void TrackGiftClaimed(int32_t levelOrdinal, const Team& team, const TeamFeedActivity& gift) {
  TrackTeam("premium_pass_gift", team, {levelOrdinal, team.MemberCount, gift.UserId.Value, gift.FeedActivityId.Value});
}

void TeamTrackingService::TeamFeedClaimSeasonPassGiftButtonPressed(const Team& team, const TeamFeedActivity& gift) {
  TrackGiftClaimed(Level(), team, gift);
}

// Count and score are those of the object handed in, so whether the player is already counted
// depends on when the caller got it.
void TeamTrackingService::JoinedTeam(const Team& team) {
  TrackTeam("joined_team", team, {Level(), team.MemberCount, team.Score});
}

// Name and description go out only as yes or no, not as text.
void TeamTrackingService::CreatedTeam(const Team& team) {
  TrackTeam("created_team", team, {Level(), YesIf(!team.Name.empty()), YesIf(!team.Description.empty()), team.Icon});
}

// A search concerns no single team, so this goes around TrackTeam and sends no id. A search
// without results is sent too, as "no" and 0.
void TeamTrackingService::SearchedTeam(int32_t numberOfResults) {
  telemetry::TrackGenericEvent(Services::Tracking(), "teams_base", "searched_team",
                               {Level(), YesIf(numberOfResults > 0), numberOfResults});
}

void TeamTrackingService::LeftTeam(const Team& team) {
  TrackTeam("left_team", team, {Level(), team.MemberCount, team.Score});
}

}  // namespace teams
