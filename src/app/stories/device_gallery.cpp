#include "app/start_up/start_failure.h"
#include "app/testing/scripted_player.h"
#include "engine/testing/finger.h"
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
  static void EnterAnAddress(std::string_view button) {
    Run(0.5f);
    engine::Finger::Type("pip@example.org");
    Tap(button);
  }
};

GALLERY(InTheSettings, help) {
  Press("HelpButton");
}

GALLERY(InTheSettings, account) {
  Press("AccountButton");
}

GALLERY(InTheSettings, account_log_out) {
  Press("AccountButton");
  EnterAnAddress("Sheet/Bind");
  Tap("Sheet/Ok");
  hud::SettingsPopup::Open();
  Tap("AccountButton");
  Tap("Sheet/LogOut");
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
