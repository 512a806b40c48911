/*
 * Gives the simulated regular player their habits around teams and profiles. At home the player
 * may open the team or the profile, and AnswerThePopups then deals with whatever team window comes
 * up, one step per call.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/profile/player_name_popup.h"
#include "features/profile/testing/typing.h"
#include "features/teams/screens/team_popup.h"
#include "sdk/host/device_info_service.h"

namespace teams {
namespace {

using app::RegularPlayer;

void LookInOnTheTeam(RegularPlayer& player) {
  // Without a connection the team window has nothing to offer, so the habit leaves it shut.
  if (!Services::DeviceInfoService().GetHasInternetAccess()) return;
  player.PerhapsTap("TeamButton/Dish", "looks in on the team", 4);
}

// They take the first team that they are shown, and in its feed whatever is in view.
bool AnswerThePopups(RegularPlayer& player) {
  // Both checks are needed: the popup may be up before its input can be tapped.
  if (player.SeesPopup<profile::PlayerNamePopup>() && player.CanTap("TeamPlayerNamePopup/InputText")) {
    profile::TypeInto("InputText", "Regular");
    player.Tap("ConfirmButton");
    return true;
  }
  if (!player.SeesPopup<TeamPopup>()) return false;
  // Stops at the first control that can be tapped, so each call does one thing. Gifts are claimed
  // before mates are helped, and the player's own request comes last.
  return player.TapIfThere("TeamJoinPopup/ViewButton") || player.TapIfThere("TeamDetailsPopup/JoinButton") ||
         player.TapIfThere("TeamFeedPopup/ClaimButton") ||
         player.TapAndNote("TeamFeedPopup/HelpButton", "helps a mate") ||
         player.TapAndNote("TeamFeedPopup/RequestButton", "asks the team for coins");
}

void LookIntoTheMirror(RegularPlayer& player) {
  if (!player.IsOffline()) player.PerhapsTap("ProfileButton/Dish", "looks at their profile", 40);
}

const app::Habit habit("teams", {.answer = AnswerThePopups, .atHome = LookInOnTheTeam});
const app::Habit vanity("teams/profile", {.atHome = LookIntoTheMirror});

}  // namespace
}  // namespace teams
