#include "app/testing/scripted_player.h"
#include "engine/testing/finger.h"
#include "engine/testing/gallery.h"

namespace app {
namespace {

GALLERY(ScriptedPlayer, console_commands) {
  StartAtHome(14);
  engine::Finger::HitKey("F1");
  Tap("CommandPanel/Cheats");
}

}  // namespace
}  // namespace app
