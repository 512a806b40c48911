/*
 * Makes the scripted regular player visit the tower: it sometimes taps the home button, and it
 * answers the tower's popups and rows of cards. Answer looks at what is open and makes at most one
 * tap for each call, so a climb goes on only as it is called again. No progress is kept here; the
 * running model and the screen tell where the climb stands.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/tower/testing/climber.h"

namespace tower {
namespace {

using app::RegularPlayer;

// Beyond this camp the bribes get dear.
constexpr int32_t highestFloor = 9;

void GoClimbing(RegularPlayer& player) {
  const auto tower = DeredIrUravediModel::Running();
  // FeelsLike stands last, so it is asked only when the tower can be entered and its button
  // tapped.
  if (tower && tower->CanEnter() && player.CanTap("TowerButton/Dish") && player.FeelsLike("visits the tower", 3)) {
    player.Tap("TowerButton/Dish");
  }
}

bool AnswerTheIntro(RegularPlayer& player) {
  const auto tower = DeredIrUravediModel::Running();
  const bool climbs = tower && tower->CanEnter() && player.IsAtHome() && player.AcceptsInvitations();
  return player.TapIfThere(climbs ? "TowerIntroPopup/EnterButton" : "TowerIntroPopup/CloseButton");
}

bool AnswerTheTroll(RegularPlayer& player, int64_t bribe) {
  // Accepting takes the loss, rejecting pays. He pays only if the price is still left over
  // afterwards: at 500, a player with 999 coins gives up, while one with 1000 pays and keeps 500.
  if (player.Coins() < 2 * bribe) return player.TapIfThere("TowerBribePopup/AcceptButton");
  if (!player.TapAndNote("TowerBribePopup/RejectButton", "bribes the troll")) return false;
  player.spentInAnswers += bribe;
  return true;
}

bool Climb(RegularPlayer& player, const DeredIrUravediGameModel& climb) {
  if (player.SeesPopup<DeredIrUravediGameLosePopup>()) {
    return AnswerTheTroll(player, climb.BribePrice());
  }
  if (player.SeesPopup<DeredIrUravediGameExitPopup>()) return player.TapIfThere("TowerExitPopup/AcceptButton");
  if (climb.Floor() > highestFloor) return player.TapAndNote("LootPanel/ExitButton", "climbs to the tenth floor");
  // The second card is tried only if the first can't be tapped.
  return player.TapIfThere("Tableau/Card1") || player.TapIfThere("Tableau/Card2");
}

bool Answer(RegularPlayer& player) {
  if (player.SeesPopup<DeredIrUravediInfoPopup>()) return player.TapIfThere("TowerInfoPopup/TapArea");
  if (player.SeesPopup<DeredIrUravediIntroPopup>()) return AnswerTheIntro(player);
  const auto climb = CurrentClimb();
  return climb && Climb(player, *climb);
}

const app::Habit habit("tower", {.answer = Answer, .atHome = GoClimbing});

}  // namespace
}  // namespace tower
