#include "app/testing/habit.h"
#include "app/testing/regular_player.h"

namespace end_of_content {
namespace {

using app::RegularPlayer;

void LookAtTheTable(RegularPlayer& player) {
  if (player.CanTap("EndOfContentButton/Dish") && player.FeelsLike("looks at the crowns' table", 6)) {
    player.Tap("EndOfContentButton/Dish");
  }
}

bool AnswerThePopups(RegularPlayer& player) {
  return player.TapIfThere("EndOfContentLevelsCompletedPopup/ContinueButton") ||
         player.TapIfThere("EndOfContentStartPopup/PlayButton") ||
         player.TapIfThere("EndOfContentRewardsPopup/ClaimButton") ||
         player.TapIfThere("EndOfContentLeaderboardPopup/CloseButton");
}

const app::Habit habit("end_of_content", {.answer = AnswerThePopups, .atHome = LookAtTheTable});

}  // namespace
}  // namespace end_of_content
