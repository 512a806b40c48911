#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/stake/betup_service.h"

namespace stake {
namespace {

class Gambler : public app::ScriptedPlayer {
 public:
  void OpenAtFour() {
    StartAtHome(33, {.features = {"stake"}});
    OpenThePlayPopup();
    Tap("BetupButton");
    Tap("BetupButton");
  }
};

GALLERY(Gambler, stake_play_popup) {
  OpenAtFour();
}

GALLERY(Gambler, stake_info) {
  OpenAtFour();
  Tap("BetupWidgetX8/InfoButton");
}

GALLERY(Gambler, stake_lesson) {
  StartAtHome(33, {.features = {"stake"}, .lessons = {betupTutorialId}});
  Tap("Play/PlayButton");
  Await("the hint", SeesAHint);
}

GALLERY(Gambler, stake_win) {
  StartInLevel(33, {.features = {"stake"}, .multiplier = 4});
  PlayToTheWin();
  Await("the win popup", [] { return CanTap("CollectButton"); });
  Run(3);
}

}  // namespace
}  // namespace stake
