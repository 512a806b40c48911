#include "app/testing/habit.h"
#include "app/testing/regular_player.h"

namespace piggy_bank {
namespace {

// The regular player buys nothing. The other popups close by themselves, or have a close button.
bool LetItGo(app::RegularPlayer& player) {
  return player.TapIfThere("PiggyBankPopupLastChance/SkipButton") || player.TapIfThere("PiggyBankPopup/KeepPlaying");
}

const app::Habit habit("piggy_bank", {.answer = LetItGo});

}  // namespace
}  // namespace piggy_bank
