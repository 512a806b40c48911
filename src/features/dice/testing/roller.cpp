/*
 * Lets test players roll dice, either by habit or to a chosen number. The habit looks at the
 * scene, its popups and the roll button and makes at most one kind of move for each state. For a
 * chosen number the shared random source is replaced just before the click, and then the screen is
 * tapped until the roll is over.
 */
#include "features/dice/testing/roller.h"

#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "base/random.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "engine/widgets/button.h"
#include "kit/celebration/celebration_popup.h"
#include "ui/animation/game_speed_service.h"

namespace dice {
namespace {

using app::RegularPlayer;
using app::ScriptedPlayer;

void TapTheMiddle() {
  engine::Finger::Tap(engine::Screen::Size() / 2.0f);
}

void VisitTheBoard(RegularPlayer& player) {
  if (DiceRollService::Dice() == 0) return;
  player.PerhapsTap("DiceButton/Dish", "rolls the dice", 3);
}

// They roll all that they have, and have no patience.
bool RollOn(RegularPlayer& player) {
  const engine::Ref<DiceRollSceneRoot> scene = DiceRollSceneRoot::Current();
  if (!scene) return false;
  if (player.SeesPopup<DiceRollInfoPopup>()) return player.TapIfThere("DiceInfoPopup/DoneButton");
  if (player.SeesPopup<kit::CelebrationPopup>()) TapTheMiddle();
  if (scene->IsRollButtonPressed()) {
    // While the button is down a roll is under way, and once the speed is no longer normal it is
    // left to run.
    return Services::GameSpeedService().GetGameSpeed() == ui::GameSpeed::NORMAL && player.TapIfThere("TapToContinue");
  }
  if (Services::Tutorials().IsAnyTutorialRunning()) return false;
  return player.TapIfThere(DiceRollService::Dice() > 0 ? "RollButton" : "ExitButton");
}

const app::Habit habit("dice", {.answer = RollOn, .atHome = VisitTheBoard});

}  // namespace

void BeginToRoll(int32_t number) {
  // Finds the first seed whose first draw is the number. It must be 1 to 6, or the search never
  // ends.
  int32_t seed = 0;
  while (base::Random(seed).Next(1, 7) != number) ++seed;
  ScriptedPlayer::AwaitOnScreen("for the roll button", [] { return ScriptedPlayer::CanTap("RollButton"); });
  // Set after the wait, so that nothing drawn meanwhile uses up the first number.
  base::SharedRandom() = base::Random(seed);
  DiceRollSceneRoot::Current()->RollButton()->Click();
}

void TapOnUntil(const std::function<bool()>& condition) {
  ScriptedPlayer::Await(
      "the rolling to end",
      [&] {
        if (condition()) return true;
        if (ui::PopupManager::Instance().HasActivePopups()) TapTheMiddle();
        return false;
      },
      300);
}

void FinishTheRoll() {
  // Leaving the scene also counts as the end.
  TapOnUntil([] { return !DiceRollSceneRoot::Current() || !DiceRollSceneRoot::Current()->IsRollButtonPressed(); });
}

}  // namespace dice
