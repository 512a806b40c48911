/*
 * Stages the hunt's screens for the gallery. Each scene first calls StartHavingWon, which starts a
 * hunt of five levels and moves the player on, and then opens or waits for what is to be seen.
 */
#include "app/testing/scripted_player.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/assets/assets.h"
#include "engine/templates/template.h"
#include "engine/testing/gallery.h"
#include "features/troll_hunt/testing/hunter.h"
#include "features/troll_hunt/troll_popups.h"

namespace troll_hunt {
namespace {

class Hunter : public app::ScriptedPlayer {
 public:
  // Of five.
  void StartHavingWon(int levels) {
    StartAtHome(59, {.features = {"troll_hunt"}});
    // Must come before the activation, which would otherwise go by the usual chance, waiting time
    // and distances.
    LureTheTroll(5);
    Services::CatchTheTroll().TryNewHuntActivation();
    Services::CatchTheTroll().MarkHuntActivationAsSeen();
    // Runs once more than the number asked for: 0 raises the level once, and 2 raises it three
    // times.
    for (int win = 0; win <= levels; ++win) Services::LevelProgression().IncreaseCurrentLevel();
  }
};

GALLERY(Hunter, troll_chest_found) {
  StartHavingWon(0);
  CatchTheTrollRewardsPopupController::Open();
}

GALLERY(Hunter, troll_theft) {
  StartHavingWon(0);
  CatchTheTrollRewardsPopupController::Open();
  Tap("TrollPopup/Found");
  WaitToSee("Mossgob");
}

GALLERY(Hunter, troll_marker) {
  StartHavingWon(2);
}

GALLERY(Hunter, troll_debug_view) {
  StartHavingWon(2);
  Settings::CatchTheTroll().IsDebugViewEnabled = true;
  // The flag has to be on before this, or the view would destroy itself at its first update.
  engine::Assets::Get<engine::Template>("troll_hunt/troll_debug_view")->Instantiate();
}

GALLERY(Hunter, troll_play_popup) {
  StartHavingWon(2);
  OpenThePlayPopup();
}

GALLERY(Hunter, troll_info) {
  StartHavingWon(2);
  CatchTheTrollInfoPopupController::Open();
}

GALLERY(Hunter, troll_caught) {
  StartHavingWon(5);
  CatchTheTrollRewardsPopupController::Open();
}

GALLERY(Hunter, troll_got_away) {
  StartHavingWon(2);
  PassTime(base::TimeSpan::FromHours(1));
  CatchTheTrollRewardsPopupController::Open();
}

}  // namespace
}  // namespace troll_hunt
