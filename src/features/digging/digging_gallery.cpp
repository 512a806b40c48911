/*
 * Sets up gallery scenes of the board, the rules and the hard mode announcement, using a scripted
 * player and cheats to reach each state quickly.
 */
#include "engine/testing/gallery.h"
#include "features/digging/testing/digger.h"

namespace digging {
namespace {

using Chef = Digger<app::ScriptedPlayer>;

GALLERY(Chef, digging_first_stage) {
  ArriveWith(20);
  OpenTheBoard();
  DigUntilSoManyAreLeft(3);
  Run(2.5f);
}

GALLERY(Chef, digging_box_full) {
  ArriveWith(20);
  OpenTheBoard();
  DigUntilSoManyAreLeft(0);
  Run(1);
}

GALLERY(Chef, digging_hard_stage) {
  ArriveWith(99);
  Digging().CheatStartHardMode();
  OpenTheBoard();
  DigUntilSoManyAreLeft(7);
  // One tap each: with the default of 3 steps, a single tap leaves an untouched white square
  // unbroken but marked.
  for (const Coordinates cell : Digging().ChocolatesCoordinatesLeftToClear()) Tap(NameOfSquare(cell));
  Run(2.5f);
}

GALLERY(Chef, digging_info) {
  ArriveWith(5);
  DiggingEventInfoPopup::Open();
}

GALLERY(Chef, digging_hard_info) {
  ArriveWith(5);
  Digging().CheatStartHardMode();
  DiggingEventInfoPopup::Open();
}

GALLERY(Chef, digging_hard_start) {
  ArriveWith(5);
  DiggingEventStartPopupHard::Open();
}

}  // namespace
}  // namespace digging
