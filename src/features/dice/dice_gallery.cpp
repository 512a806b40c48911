#include "engine/testing/gallery.h"
#include "features/dice/testing/roller.h"

namespace dice {
namespace {

using Visitor = Roller<app::ScriptedPlayer>;

GALLERY(Visitor, dice_play) {
  StartOn(12, 2, 13);
  Roll(5);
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
