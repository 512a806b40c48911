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
  if (!Services::DeviceInfoService().GetHasInternetAccess()) return;
  if (player.CanTap("TeamButton/Dish") && player.FeelsLike("looks in on the team", 4)) player.Tap("TeamButton/Dish");
}

// They take the first team that they are shown, and in its feed whatever is in view.
bool AnswerThePopups(RegularPlayer& player) {
  if (player.SeesPopup<profile::PlayerNamePopup>() && player.CanTap("TeamPlayerNamePopup/InputText")) {
    profile::TypeInto("InputText", "Regular");
    player.Tap("ConfirmButton");
    return true;
  }
  constexpr std::array controls{"TeamJoinPopup/ViewButton", "TeamDetailsPopup/JoinButton", "TeamFeedPopup/ClaimButton",
                                "TeamFeedPopup/HelpButton", "TeamFeedPopup/RequestButton"};
  return player.SeesPopup<TeamPopup>() && std::ranges::any_of(controls, RegularPlayer::TapIfThere);
}

const app::Habit habit("teams", {.answer = AnswerThePopups, .atHome = LookInOnTheTeam});

}  // namespace
}  // namespace teams
