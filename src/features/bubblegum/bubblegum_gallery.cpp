/*
 * Stages the event's button, popups and celebration for the gallery. The scenes first bring a
 * player to some point of the event, with or without a team, and then open or tap what is to be
 * seen.
 */
#include "engine/testing/gallery.h"
#include "features/bubblegum/testing/gum_player.h"
#include "kit/celebration/celebration_popup.h"

namespace bubblegum {
namespace {

class Chewer : public GumPlayer {
 public:
  void BeUnderWay(double hours, int32_t gums) {
    StartInATeam();
    Event().AddBubblegum(gums);
    ComeBackAt(hours);
  }
};

GALLERY(Chewer, bubblegum_button) {
  BeUnderWay(6, 3);
  Run(1.5f);
}

GALLERY(Chewer, bubblegum_without_a_team) {
  StartWithoutATeam();
  Tap("BubblegumButton/Dish");
}

GALLERY(Chewer, bubblegum_event) {
  BeUnderWay(44, 27);
  // Index 0 is the first chest. It is claimed before the popup opens, because the popup reads what
  // is claimed while it opens.
  Event().ClaimReward(0);
  TakeTheRewards();
  OpenTheEvent();
}

GALLERY(Chewer, bubblegum_no_gum_yet) {
  BeUnderWay(44, 0);
  OpenTheEvent();
}

GALLERY(Chewer, bubblegum_rules) {
  StartInATeam();
  OpenTheEvent();
  Tap("InfoButton");
}

GALLERY(Chewer, bubblegum_celebration) {
  StartInATeam();
  Event().AddBubblegum(450);
  Tap("BubblegumButton/Dish");
  Run(1);
}

GALLERY(Chewer, bubblegum_win) {
  BeUnderWay(70, 20);
  BubblegumEventWinPopup::Open();
  Run(1);
}

}  // namespace
}  // namespace bubblegum
