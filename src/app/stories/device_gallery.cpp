#include "app/start_up/start_failure.h"
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "hud/menu/settings_popup.h"

namespace app {
namespace {

struct InTheSettings : ScriptedPlayer {
  void Press(std::string_view button) {
    StartAtHome(31);
    hud::SettingsPopup::Open();
    Tap(button);
  }
};

GALLERY(InTheSettings, help) {
  Press("HelpButton");
}

GALLERY(InTheSettings, account) {
  Press("AccountButton");
}

GALLERY(InTheSettings, account_deletion) {
  Press("RtbfButton");
}

GALLERY(engine::TestWorld, cannot_start) {
  StartFailure::EndTheGame(std::make_exception_ptr(base::Error("Unable to instantiate the module Catalog.")));
  StartFailure::Show();
}

}  // namespace
}  // namespace app
