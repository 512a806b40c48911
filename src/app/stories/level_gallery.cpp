/*
 * Draws a level's stock down to nothing and shows the mat once it rests.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"

namespace app {
namespace {

GALLERY(ScriptedPlayer, level_out_of_cards) {
  StartInLevel(31);
  isInAHurry = true;
  while (!Rules().StockPile().IsEmpty()) Draw();
  WaitForRest();
}

}  // namespace
}  // namespace app
