/*
 * Lets the simulated player use the meter: at home it opens the popup for a claimable prize or,
 * when the mood takes it, to invite a friend. Claiming is left to TakeThePrizes, which answers the
 * open popup.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/friend_meter/friend_o_meter_popups.h"
#include "features/friend_meter/friend_o_meter_service.h"

namespace friend_meter {
namespace {

using app::RegularPlayer;

void LookAtTheMeter(RegularPlayer& player) {
  if (!player.CanTap("FriendOMeterButton/Dish")) return;
  const FriendOMeterService& meter = Services::FriendOMeterService();
  if (meter.NumberOfClaimableStages() > 0) {
    player.Tap("FriendOMeterButton/Dish");
  } else if (player.FeelsLike("invites a friend", 5)) {
    player.Tap("FriendOMeterButton/Dish");
    player.Tap("FriendOMeterPopup/InviteButton");
    player.Tap("Sheet/Copy");
  }
}

bool TakeThePrizes(RegularPlayer& player) {
  // False when another popup is showing or no claim button is there to tap.
  return player.SeesPopup<FriendOMeterPopup>() && player.TapIfThere("FriendOMeterPopup/ClaimButton");
}

const app::Habit habit("friend_meter", {.answer = TakeThePrizes, .atHome = LookAtTheMeter});

}  // namespace
}  // namespace friend_meter
