/*
 * Scripted players stage six jigsaw scenes, each from arrival, some with puzzles finished or
 * pieces left covered beforehand, up to the screen to be shown.
 */
#include "engine/testing/gallery.h"
#include "features/jigsaw/testing/puzzler.h"

namespace jigsaw {
namespace {

using Painter = Puzzler<app::ScriptedPlayer>;

GALLERY(Painter, jigsaw_free_gift) {
  Arrive();
}

GALLERY(Painter, jigsaw_rules) {
  ArriveHavingFinished(0, 3);
  Visit();
  Tap("JigsawPuzzle/InfoButton");
}

GALLERY(Painter, jigsaw_puzzle) {
  ArriveHavingFinished(2, 12);
  Visit();
  // The names are made from piece indices, so the taps follow NameOfPiece if it changes.
  for (const int32_t piece : {2, 4, 5, 6, 9}) Tap(NameOfPiece(piece));
}

GALLERY(Painter, jigsaw_overview) {
  ArriveHavingFinished(2, 5);
  UncoverAllBut(2, 7);
  Visit();
  Tap("AllPuzzlesButton");
}

GALLERY(Painter, jigsaw_last_puzzle) {
  ArriveHavingFinished(3, 5);
  UncoverAllBut(3, 11);
  Visit();
}

GALLERY(Painter, jigsaw_grand_prize) {
  ArriveHavingFinished(3, 0);
  UncoverAllBut(3, 0);
  Visit();
}

}  // namespace
}  // namespace jigsaw
