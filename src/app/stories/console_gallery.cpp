#include "app/testing/scripted_player.h"
#include "devtools/level_selector/level_selector.h"
#include "engine/testing/finger.h"
#include "engine/testing/gallery.h"

namespace app {
namespace {

GALLERY(ScriptedPlayer, console_commands) {
  StartAtHome(14);
  engine::Finger::HitKey("F1");
  Tap("CommandPanel/Cheats");
}

GALLERY(ScriptedPlayer, level_selector_search) {
  StartAtHome(47);
  devtools::LevelSelectorController::Open();
}

GALLERY(ScriptedPlayer, level_selector_filters) {
  StartAtHome(47);
  devtools::LevelSelectorController::Open();
  Tap("FilterTab");
  Tap("AddFilterButton");
  Tap("TypeDropdown");
  TapText("Blocker");
  Tap("SwitchTypeButton");
  Tap("ValueDropdown");
}

}  // namespace
}  // namespace app
