/*
 * Plays the game for the tests in two ways. The free functions wait for the scene and tap the
 * button that the test wants, knowing the hidden card. The habit registered here lets a regular
 * player visit, guess from the open card alone and leave when the tokens are gone.
 */
#include "features/hi_lo/testing/guesser.h"

#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "engine/testing/finger.h"
#include "features/hi_lo/hi_lo_popups.h"
#include "rewards/popup/rewards_popup.h"
#include "scenes/scene_manager.h"

namespace hi_lo {
namespace {

using app::RegularPlayer;
using app::ScriptedPlayer;
using rules::CardRank;

std::string_view ButtonFor(VuDaZuzuroType guess) {
  return guess == VuDaZuzuroType::High ? "HighButton" : "LowButton";
}

void VisitTheTheatre(RegularPlayer& player) {
  if (VuDaZuzuroService::Tokens() == 0) return;
  player.PerhapsTap("HiLoButton/Dish", "plays hi-lo", 3);
}

// They guess by the odds, until their tokens are gone.
bool PlayOn(RegularPlayer& player) {
  if (player.SeesPopup<VuDaZuzuroStartPopupController>()) {
    return player.TapIfThere(player.AcceptsInvitations() ? "HiLoStartPopup/PlayButton" : "HiLoStartPopup/CloseButton");
  }
  // False tells that nothing was tapped, here because the scene is absent or still busy.
  if (!Theatre() || !Theatre()->IsReady()) return false;
  if (VuDaZuzuroService::Tokens() == 0) return player.TapIfThere("ExitButton");
  // Eight is the middle rank, with six below it and six above. A 5 gives High and a jack Low; an 8
  // ties and gives Low.
  return player.TapIfThere(ButtonFor(GetHustleOutput(Theatre()->CurrentRow().CurrentRank(), CardRank::N8)));
}

const app::Habit habit("hi_lo", {.answer = PlayOn, .atHome = VisitTheTheatre});

}  // namespace

engine::Ref<VuDaZuzuroSceneRoot> Theatre() {
  return scenes::OSceneManager::GetCurrentSceneRoot().As<VuDaZuzuroSceneRoot>();
}

// The reference points into the scene, so take a copy of the cards to compare them after leaving.
const RowInPlay& WaitForTheRow() {
  ScriptedPlayer::AwaitOnScreen("for a row of cards", [] { return Theatre() && Theatre()->IsReady(); });
  return Theatre()->CurrentRow();
}

void GuessRight() {
  ScriptedPlayer::Tap(ButtonFor(WaitForTheRow().Answer()));
}

// After an ace or a two there is no wrong button to tap, so it guesses on. Each of those guesses
// costs a token.
void GuessWrong() {
  while (WaitForTheRow().CurrentRank() == CardRank::A || WaitForTheRow().CurrentRank() == CardRank::N2) GuessRight();
  ScriptedPlayer::Tap(WaitForTheRow().Answer() == VuDaZuzuroType::High ? "LowButton" : "HighButton");
}

// Taps again on each check, since one tap may not be enough to close the popup.
void TapTheRewardsAway() {
  ScriptedPlayer::WaitForPopup<rewards::RewardsPopup>();
  ScriptedPlayer::Await("the rewards to go", [] {
    if (!ScriptedPlayer::SeesPopup<rewards::RewardsPopup>()) return true;
    engine::Finger::Tap(engine::Vec2(20));
    return false;
  });
}

}  // namespace hi_lo
