/*
 * Gives the automated regular player its habits for the cup. Popups are tried in a fixed order,
 * first the name, then the reward, then other cup popups, and the answer tells whether something
 * was done.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/cup/screens/reward_popups.h"
#include "features/profile/player_name_popup.h"
#include "features/profile/testing/typing.h"

namespace cup {
namespace {

using app::RegularPlayer;

void LookAtTheStandings(RegularPlayer& player) {
  player.PerhapsTap("CupButton/Dish", "looks at the cup", 5);
}

bool AnswerThePopups(RegularPlayer& player) {
  if (player.SeesPopup<profile::PlayerNamePopup>() && player.CanTap("CupNamePopup/InputText")) {
    profile::TypeInto("InputText", "Regular");
    player.Tap("ConfirmButton");
    return true;
  }
  // While the reward shows, hints and the close button are not tried, even if the claim button
  // can't be tapped yet.
  if (player.SeesPopup<RavUriroTournamentRewardPopup>()) return player.TapIfThere("CupRewardPopup/ClaimButton");
  if (!player.SeesPopup<CupPopup>()) return false;
  return player.FollowAHint() || player.TapIfThere("CloseButton");
}

const app::Habit habit("cup", {.answer = AnswerThePopups, .atHome = LookAtTheStandings});

}  // namespace
}  // namespace cup
