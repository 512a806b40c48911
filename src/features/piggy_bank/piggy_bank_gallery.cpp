/*
 * Stages the piggy bank's button and popups for the gallery. The scenes fill the bank to a
 * percentage through StartWith, then tap the button or open a popup directly. Where Run follows,
 * it lets the animation advance to the moment to be shown.
 */
#include "engine/testing/gallery.h"
#include "features/piggy_bank/piggy_bank_popups.h"
#include "features/shop/testing/shopper.h"

namespace piggy_bank {
namespace {

using Upgrade = PiggyBankPopupUpgrade;

class Saver : public app::ScriptedPlayer {
 public:
  void StartWith(int32_t percent) {
    StartAtHome(40, {.features = {"piggy_bank"}});
    shop::WaitForTheStore();
    Await("a bank", [] { return Services::PiggyBank().IsAvailable(); });
    // Multiplied before dividing, as these are integers: 73 percent of 1500 is 109500 / 100 =
    // 1095, while 73 / 100 first would give 0.
    Services::PiggyBank().AddCoins(Services::PiggyBank().GetCapCoins() * percent / 100);
  }
};

GALLERY(Saver, piggy_button) {
  StartWith(100);
}

GALLERY(Saver, piggy_collecting) {
  StartWith(25);
  Tap("PiggyBankButton/Dish");
}

GALLERY(Saver, piggy_purchasable) {
  StartWith(73);
  Tap("PiggyBankButton/Dish");
}

GALLERY(Saver, piggy_full) {
  StartWith(100);
  Tap("PiggyBankButton/Dish");
}

GALLERY(Saver, piggy_last_chance) {
  StartWith(100);
  // Opened directly, because a tap leads here only when the bank is at its last chance.
  PiggyBankPopupLastChance::Open();
}

GALLERY(Saver, piggy_first_coins) {
  StartWith(8);
  Upgrade::Open({PiggyTransition::BecameAvailable, Services::PiggyBank().GetCurrentCoins()});
}

GALLERY(Saver, piggy_turns_emerald) {
  StartWith(62);
  Upgrade::Open({PiggyTransition::BecameFloored, 940});
  Run(1.3f);
}

GALLERY(Saver, piggy_still_full) {
  StartWith(100);
  Upgrade::Open({PiggyTransition::StillFull});
}

GALLERY(Saver, piggy_cracked) {
  StartWith(73);
  Upgrade::OpenForPurchased(false);
  Run(0.25f);
}

GALLERY(Saver, piggy_burst) {
  StartWith(100);
  Upgrade::OpenForPurchased(true);
  Run(0.8f);
}

GALLERY(Saver, piggy_gone) {
  StartWith(100);
  Upgrade::OpenForSkipped(Services::PiggyBank().Skip());
  Run(1);
}

GALLERY(Saver, piggy_gone_with_its_gift) {
  StartWith(100);
  Upgrade::OpenForSkipped(Services::PiggyBank().Skip());
  // Two seconds more than piggy_gone, since the consolation comes only after the clip has ended.
  Run(3);
}

}  // namespace
}  // namespace piggy_bank
