#include "app/testing/scripted_player.h"
#include "contracts/economy/time_limited_boosters_service.h"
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

  // The last level has the highest fee.
  void OpenAtEight(int minutesOfFreeEntry = 0) {
    using rules::ItemType;
    StartAtHome(120, {.features = {"stake"}, .items = {{ItemType::FreeEntry, 88}}});
    if (minutesOfFreeEntry > 0) {
      Services::TimeLimitedBoostersService().ActivateOrExtend(ItemType::FreeEntryTLB, minutesOfFreeEntry,
                                                              rules::ItemTransactionContext::Empty());
    }
    OpenThePlayPopup();
    for (int raise = 0; raise < 3; ++raise) Tap("BetupButton");
    Tap("Plus2Booster/Plate");
  }
};

GALLERY(Gambler, stake_play_popup) {
  OpenAtFour();
}

GALLERY(Gambler, stake_with_tickets) {
  OpenAtEight();
}

GALLERY(Gambler, stake_with_time_left) {
  OpenAtEight(24 * 60 - 1);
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
