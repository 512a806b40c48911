#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/tournaments/screens/streaks_popup.h"
#include "features/tournaments/screens/weekly_popups.h"

namespace tournaments {
namespace {

using app::RegularPlayer;

void LookAtTheTable(RegularPlayer& player) {
  if (player.CanTap("WeeklyTournamentButton/Dish") && player.FeelsLike("looks at the tournament's table", 8)) {
    player.Tap("WeeklyTournamentButton/Dish");
  }
}

bool AnswerThePopups(RegularPlayer& player) {
  if (player.SeesPopup<LeaguesTournamentEndedPopup>()) return player.TapIfThere("ContinueButton");
  if (player.SeesPopup<StreaksPopup>()) return player.TapIfThere("NextButton");
  return player.SeesPopup<WeeklyTournamentPopupBase>() && player.TapIfThere("Panel/CloseButton");
}

const app::Habit habit("tournaments", {.answer = AnswerThePopups, .atHome = LookAtTheTable});

}  // namespace
}  // namespace tournaments
