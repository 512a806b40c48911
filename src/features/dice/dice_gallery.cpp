/*
 * Plays short visits to the dice board, each from a chosen starting state.
 */
#include "engine/testing/gallery.h"
#include "features/dice/testing/roller.h"

namespace dice {
namespace {

using Visitor = Roller<app::ScriptedPlayer>;

GALLERY(Visitor, dice_play) {
  StartOn(12, 2, 13);
  Roll(5);
}

GALLERY(Visitor, dice_prize) {
  StartOn(4, 0, 5);
  BeginToRoll(1);
  Await("the next tile", [] { return Services::DiceRoll().Tile() == 5; });
}

GALLERY(Visitor, dice_lap) {
  // Starts on tile 23 with two laps done. A roll of 4 crosses the end of the board, so Laps()
  // becomes 3.
  StartOn(23, 2, 5);
  BeginToRoll(4);
  Await("the third lap", [] { return Services::DiceRoll().Laps() == 3; });
}

GALLERY(Visitor, dice_info) {
  StartOn(1, 0, 3);
  Tap("InfoButton");
}

GALLERY(Visitor, dice_tile_tooltip) {
  StartOn(9, 0, 120);
  Tap("Tile6");
}

}  // namespace
}  // namespace dice
