/*
 * Brings up the tower's screens for the gallery, playing like a user and helping itself with
 * cheats. Sightseer goes either to a given floor with some loot or to a day whose free entry is
 * spent, and the entries add the last few taps. Each entry arrives anew, so none depends on
 * another.
 */
#include "engine/testing/gallery.h"
#include "features/shop/testing/shopper.h"
#include "features/tower/testing/climber.h"

namespace tower {
namespace {

using enum economy::RewardType;

class Sightseer : public TowerVisit<app::ScriptedPlayer> {
 public:
  void ClimbTo(int32_t floor) {
    Arrive();
    Enter();
    for (const economy::SingleReward& reward : std::vector<economy::SingleReward>{{economy::RewardType::Coins, 2350},
                                                                                  {DeredIrUravediJackpotPart, 14},
                                                                                  {WildCards, 2},
                                                                                  {Lollipops, 1},
                                                                                  {CardBackPartGeneric, 1}}) {
      CurrentClimb()->CheatLootReward(reward);
    }
    // The index counts the floors below, so floor 8 is index 7. Run then gives the jump some time
    // before the caller goes on.
    CurrentClimb()->CheatFloorIndex(floor - 1);
    Run(2.2f);
  }
  void ComeBackWithoutATicket() {
    Arrive();
    // Must follow Arrive, which waits until an event is running. The stamp is the moment of the
    // visit itself, so that day's free entry counts as used.
    DeredIrUravediModel::Running()->Record().SetFreeEntryTimestamp(base::UnixTimestamp::FromDateTime(towerDay));
  }
};

GALLERY(Sightseer, tower_intro) {
  Arrive();
  WaitForPopup<DeredIrUravediIntroPopup>();
}

GALLERY(Sightseer, tower_intro_for_a_ticket) {
  ComeBackWithoutATicket();
  // The intro may already have come by itself; the button is tapped only if it hasn't.
  if (!SeesPopup<DeredIrUravediIntroPopup>()) Tap("TowerButton/Dish");
}

GALLERY(Sightseer, tower_tickets) {
  ComeBackWithoutATicket();
  shop::WaitForTheStore();
  if (!SeesPopup<DeredIrUravediIntroPopup>()) Tap("TowerButton/Dish");
  Tap("EnterButton");
}

GALLERY(Sightseer, tower_rules) {
  ClimbTo(2);
  Tap("LootPanel/InfoButton");
}

GALLERY(Sightseer, tower_rules_of_the_jackpot) {
  ClimbTo(2);
  Tap("LootPanel/InfoButton");
  Tap("TapArea");
}

GALLERY(Sightseer, tower_climb) {
  ClimbTo(8);
}

GALLERY(Sightseer, tower_camp) {
  ClimbTo(30);
}

GALLERY(Sightseer, tower_bribe) {
  ClimbTo(8);
  Find(troll);
}

GALLERY(Sightseer, tower_exit) {
  ClimbTo(9);
  // Leave would also tap the accept button; stopping here keeps the question on screen.
  Tap("ExitButton");
}

}  // namespace
}  // namespace tower
