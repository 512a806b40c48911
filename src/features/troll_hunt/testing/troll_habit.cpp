#include "app/testing/habit.h"
#include "app/testing/regular_player.h"

namespace troll_hunt {
namespace {

bool AnswerTheTroll(app::RegularPlayer& player) {
  return player.TapIfThere("TrollPopup/Found") || player.TapIfThere("TrollPopup/CollectButton") ||
         player.TapIfThere("TrollPopup/DoneButton");
}

const app::Habit habit("troll_hunt", {.answer = AnswerTheTroll});

}  // namespace
}  // namespace troll_hunt
