#include "app/testing/habit.h"
#include "app/testing/regular_player.h"

namespace tournaments {
namespace {

using app::RegularPlayer;

void LookAtTheTable(RegularPlayer& player) {
  if (player.CanTap("WeeklyTournamentButton/Dish") && player.FeelsLike("looks at the tournament's table", 8)) {
    player.Tap("WeeklyTournamentButton/Dish");
  }
}

bool AnswerThePopups(RegularPlayer& player) {
  return player.TapIfThere("LeaguesTournamentEndedPopup/ContinueButton") ||
         player.TapIfThere("LeaguesTournamentPopup/CloseButton") ||
         player.TapIfThere("WeeklyChallengeTournamentPopup/CloseButton") ||
         player.TapIfThere("StreaksPopup/NextButton");
}

const app::Habit habit("tournaments", {.answer = AnswerThePopups, .atHome = LookAtTheTable});

}  // namespace
}  // namespace tournaments
